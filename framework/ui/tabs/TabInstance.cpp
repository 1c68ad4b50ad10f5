/*
 * Shows or hides a tab through its switch, and supplies the kinds of tab and tab set whose index
 * and list come from the template.
 */
#include "framework/ui/tabs/TabInstance.h"

#include "engine/content/Registered.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Tessane {

namespace {

class TabInstanceGeneric : public TabInstance {
    int Index() const override { return _index; }
    // Left out of the template, it is 0 and not the -1 of TabInstance.
    int _index = Field("_index", 0);
};

class TabsViewGenericTabSet : public TabsViewTabSet {
    std::vector<Ref<TabInstance>> Tabs() const override { return _tabs; }
    std::vector<Ref<TabInstance>> _tabs = Field("_tabs");
};

const Registered<TabInstance> tab{Unnamed};
const Registered<TabInstanceGeneric> genericTab;
const Registered<TabsViewTabSet> tabSet;
const Registered<TabsViewGenericTabSet> genericTabSet;

}  // namespace

void TabInstance::SetState(bool visible, bool instant) {
    // Hidden is state 0 and visible is state 1, so the switch's list has the hidden look first.
    _visibleSwitch->SetState(visible,
                             instant ? MultiSwitchAnimationMode::ForceInstant : MultiSwitchAnimationMode::Default);
}

}  // namespace Tessane
