#pragma once
#include "client/shell/panels/PanelType.h"
#include "engine/scene/Component.h"

namespace Tessane {
class MultiSwitch;
}

namespace Velmora {

// Turns a switch on when a screen opens, and off when it closes.
class PanelOpenedListener : public Component {
protected:
    void OnWake() override;

private:
    PanelType _type = Field("_type");
    Ref<MultiSwitch> _switch = Field("_switch", SameObject);
};

// Holds a switch on while a tutorial runs: before the step "_tutorialStepMin" and after "_tutorialStepMax", where these
// are given.
class TutorialEnabledSwitch : public Component {
protected:
    void OnEnable() override;

private:
    void Refresh();

    Ref<MultiSwitch> _switch = Field("_switch", SameObject);
    int _tutorialStepMin = Field("_tutorialStepMin", -1);
    int _tutorialStepMax = Field("_tutorialStepMax", -1);
};

}  // namespace Velmora
