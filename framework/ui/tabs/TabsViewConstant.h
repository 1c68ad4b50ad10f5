#pragma once
#include "framework/ui/tabs/TabButton.h"
#include "framework/ui/tabs/TabInstance.h"

namespace Tessane {

// Ties a row of buttons to a set of tabs. A tab's index is the number that the template gives it, its position is its
// place in the set. Templates name one of two kinds:
//   TabsViewConstantNoScroll     shows one tab and hides the others (content/Widgets/FixedTabs.json)
//   TabsViewConstantScrollable   its tabs are the pages of a ScrollRectSnap (content/Widgets/Tabs.json)
class TabsViewConstant : public Component {
public:
    Event<int> TabChangedEvent;  // with the index; fixed tabs don't raise it

    // Answers false and changes nothing when the tab refuses, and when no tab has that index, which is an Error.
    bool SwitchToTab(int index, bool instant);
    void SwitchToTab(int index) { SwitchToTab(index, false); }
    Ref<TabInstance> GetTabByIndex(int position) const;  // missing outside the set

    void NotifyButtons(int selectedPosition);  // and raises TabChangedEvent
    void NotifyButtonsByButtonIndex(int index);
    void SetTabChangedMultiSwitch(int tabIndex);  // its state is that tab's position

protected:
    virtual bool TrySwitchToTabInternal(TabInstance& /*tab*/, bool /*instant*/) { return false; }
    std::vector<Ref<TabInstance>> Tabs() const { return _tabSet->Tabs(); }

    void OnWake() override;
    void OnStart() override;

private:
    std::optional<int> PositionOf(int index) const;

    Ref<TabsViewTabSet> _tabSet = Field("_tabSet", SameObject);
    Ref<TabsViewButtonSet> _buttonSet = Field("_buttonSet", SameObject);
    int _defaultTabOnStart = Field("_defaultTabOnStart", -1);  // an index, unless one was chosen before; -1: none
    Ref<MultiSwitch> _tabChangedSwitch = Field("_tabChangedSwitch", Optional);
    bool _isTabChosen = false;
};

}  // namespace Tessane
