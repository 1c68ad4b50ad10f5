/*
 * Leads from a clicked button to the tab it stands for. The button's index goes to SwitchToTab,
 * PositionOf finds its place in the set, and TrySwitchToTabInternal shows that tab or scrolls to
 * it. The fixed kind then updates the buttons itself, while the scrolling kind leaves that to the
 * snap's TargetIndexChangedEvent. The tab-changed switch is set only once the attempt has
 * succeeded.
 */
#include "framework/ui/tabs/TabsViewConstant.h"

#include "engine/canvas/CanvasGroup.h"
#include "engine/content/Registered.h"
#include "framework/core/Services.h"
#include "framework/ui/scroll/ScrollRectSnap.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Tessane {

namespace {

class TabsViewConstantNoScroll : public TabsViewConstant {
    bool TrySwitchToTabInternal(TabInstance& chosen, bool instant) override {
        // Asked before anything is touched, so a refusal leaves tabs and buttons as they were.
        if (!chosen.CanGetSelected()) return false;
        for (const auto& tab : Tabs()) tab->SetState(tab.Get() == &chosen, instant);
        NotifyButtonsByButtonIndex(chosen.Index());
        return true;
    }
};

class TabsViewConstantScrollable : public TabsViewConstant {
    void OnWake() override {
        // The base class connects the button clicks, so without this call the buttons would do
        // nothing.
        TabsViewConstant::OnWake();
        Listen(_scrollRectSnap->TargetIndexChangedEvent, &TabsViewConstant::NotifyButtons);
        // The canvas group stays off from the start of a drag until the snap has ended.
        Listen(_scrollRectSnap->OnDragStartEvent, [this] { _canvasGroup->SetInteractable(false); });
        Listen(_scrollRectSnap->OnSnapEndEvent, [this] { _canvasGroup->SetInteractable(true); });
    }

    bool TrySwitchToTabInternal(TabInstance& chosen, bool instant) override {
        // The switch counts as done as soon as the snap is requested, and CanGetSelected isn't
        // asked.
        _scrollRectSnap->Snap(chosen.TabRoot(), instant);
        return true;
    }

    Ref<ScrollRectSnap> _scrollRectSnap = Field("_scrollRectSnap");
    Ref<CanvasGroup> _canvasGroup = Field("_canvasGroup");
};

const Registered<TabsViewConstant> view{
    Unnamed, {{"SwitchToTab", static_cast<void (TabsViewConstant::*)(int)>(&TabsViewConstant::SwitchToTab)}}};
const Registered<TabsViewConstantNoScroll> fixedView;
const Registered<TabsViewConstantScrollable> scrollableView;

}  // namespace

void TabsViewConstant::OnWake() {
    for (const auto& button : _buttonSet->Buttons())
        Listen(button->ButtonClickedEvent, [this](const Ref<TabButton>& clicked) { SwitchToTab(clicked->Index()); });
}

void TabsViewConstant::OnStart() {
    // A tab that was chosen before the start wins over the default.
    if (_defaultTabOnStart != -1 && !_isTabChosen) SwitchToTab(_defaultTabOnStart, true);
}

bool TabsViewConstant::SwitchToTab(int index, bool instant) {
    // With tabs of index 10, 20 and 30, index 20 is position 1.
    const auto position = PositionOf(index);
    if (!position) {
        Services::Log().Error("Could not snap to tab: could not find tab with given index",
                              {"Index: " + std::to_string(index)}, this);
        return false;
    }
    if (!TrySwitchToTabInternal(*GetTabByIndex(*position), instant)) return false;
    // Not set after a failure, so a failed early call still lets OnStart choose the default.
    _isTabChosen = true;
    SetTabChangedMultiSwitch(index);
    return true;
}

Ref<TabInstance> TabsViewConstant::GetTabByIndex(int position) const {
    const auto tabs = Tabs();
    return position >= 0 && position < std::ssize(tabs) ? tabs[position] : nullptr;
}

std::optional<int> TabsViewConstant::PositionOf(int index) const {
    const auto tabs = Tabs();
    // Empty places are passed over but still count as positions. Of two tabs with the same index,
    // the first is found.
    const auto found = std::ranges::find_if(tabs, [&](const auto& tab) { return tab && tab->Index() == index; });
    if (found == tabs.end()) return std::nullopt;
    return static_cast<int>(found - tabs.begin());
}

// Matches by position, so the buttons have to stand in the order of the tabs. A position without a
// button deselects them all.
void TabsViewConstant::NotifyButtons(int selectedPosition) {
    Ref<TabButton> selected;
    for (int position = 0; const auto& button : _buttonSet->Buttons()) {
        const bool isSelected = position++ == selectedPosition;
        button->SetIsSelected(isSelected);
        if (isSelected) selected = button;
    }
    // Raised after the loop, so listeners find all buttons up to date.
    if (selected) TabChangedEvent(selected->Index());
}

// Matches by index, so order doesn't matter, and several buttons with that index are all selected.
void TabsViewConstant::NotifyButtonsByButtonIndex(int index) {
    for (const auto& button : _buttonSet->Buttons()) button->SetIsSelected(button->Index() == index);
}

void TabsViewConstant::SetTabChangedMultiSwitch(int tabIndex) {
    if (const auto position = PositionOf(tabIndex)) _tabChangedSwitch->SetState(*position);
}

}  // namespace Tessane
