#pragma once
#include "engine/scene/Component.h"

namespace Tessane {

class MultiSwitch;

// Chooses the tab that has its index. See content/Widgets/TabButton.json.
class TabButton : public Component {
public:
    Event<Ref<TabButton>> ButtonClickedEvent;

    virtual int Index() const { return -1; }
    void OnButtonClicked() { ButtonClickedEvent(this); }
    void SetIsSelected(bool isSelected);

private:
    Ref<MultiSwitch> _isSelectedSwitch = Field("_isSelectedSwitch", Optional);
    Event<> _buttonSelectedEvent = Field("_buttonSelectedEvent");
};

// The buttons of one tab view, in the order of its tabs.
class TabsViewButtonSet : public Component {
public:
    virtual std::vector<Ref<TabButton>> Buttons() const { return {}; }
};

}  // namespace Tessane
