/*
 * Turns the configured values into the flags of one opening; a configured full-screen screen
 * becomes a popup when its condition answers false, and a popup never becomes full-screen.
 */
#include "framework/ui/panels/PanelSettings.h"

namespace Tessane {

void PanelSettings::GenerateSettings(const PanelConfig& config, const Component& panel) {
    const auto condition = panel.Object().Get<IsFullScreenCondition>();
    IsFullScreen = _isFullScreen && (!condition || condition->GetCondition(config));
    CanBackToThisPanel = _canBackToThisPanel;
    AllowSimpleClose = _allowSimpleClose;
    CoverWholeScreen = _coverWholeScreen;
    AllowCloseWithAndroidBackButton = _allowCloseWithAndroidBackButton;
}

}  // namespace Tessane
