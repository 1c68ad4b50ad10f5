#pragma once
#include "client/shell/panels/PanelType.h"
#include "engine/scene/Component.h"

namespace Velmora {

// A question mark that opens a help text.
class Qmark : public Component {
public:
    void SetupTag(std::string tag) { _tag = std::move(tag); }
    void OnClick();

private:
    std::string _tag = Field("_tag");
};

// A button of the bottom menu calls this before it asks for its screen. The chat and the guild search have that menu
// too. While they lie over the screen, a request for it is skipped, so they are closed here.
void UncoverScreen(PanelType type);

// Opens a screen that needs no parameters.
class SwitchToPanel : public Component {
public:
    void SwitchPanel();

private:
    PanelType _panelType = Field("_panelType");
    int _tabIndex = Field("_tabIndex");
};

class SwitchToMyGuildPanel : public Component {
public:
    void SwitchPanel();
};

}  // namespace Velmora
