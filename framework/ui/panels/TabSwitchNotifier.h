#pragma once
#include "engine/scene/Component.h"
#include "framework/ui/panels/PanelType.h"

namespace Tessane {

class ScrollRectSnap;

struct TabSwitchedDataSet {
    Tessane::PanelType PanelType{};
    int TabIndex = 0;
};

// Tells the manager, through the events hub, of each turn of a screen's pages, so that the screen comes back at that
// tab. Not for the home screen, since its home tab empties the stack, and not for a popup, since the recorded tab would
// bring it back.
class TabSwitchNotifier : public Component {
protected:
    void OnStart() override;

private:
    PanelType _panelType = Field("_panelType");
    Ref<ScrollRectSnap> _scrollRectSnap = Field("_scrollRectSnap");
};

}  // namespace Tessane
