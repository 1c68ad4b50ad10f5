#pragma once
#include "engine/scene/Component.h"
#include "framework/ui/panels/PanelConfig.h"

namespace Tessane {

// Sits on the object of a full-screen screen. When it answers false for an opening, the screen opens as a popup.
class IsFullScreenCondition : public Component {
public:
    virtual bool GetCondition(const PanelConfig&) const { return true; }
};

// How a screen behaves on the stack. The public flags are those of its latest opening, and false before the first.
class PanelSettings {
public:
    virtual ~PanelSettings() = default;
    virtual void GenerateSettings(const PanelConfig& config, const Component& panel);  // overrides call this first

    bool IsFullScreen = false;        // it replaces the screens below; otherwise it is a popup
    bool CanBackToThisPanel = false;  // it stays on the stack below another full-screen screen
    bool AllowSimpleClose = false;
    bool CoverWholeScreen = false;  // a popup that hides what lies below
    bool AllowCloseWithAndroidBackButton = false;

private:
    bool _isFullScreen = Field("_isFullScreen", true);
    bool _coverWholeScreen = Field("_coverWholeScreen", false);
    bool _canBackToThisPanel = Field("_canBackToThisPanel", false);
    bool _allowSimpleClose = Field("_allowSimpleClose", true);
    bool _allowCloseWithAndroidBackButton = Field("_allowCloseWithAndroidBackButton", true);
};

}  // namespace Tessane
