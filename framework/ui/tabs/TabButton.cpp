/*
 * Shows whether a tab's button is selected, and supplies the kinds of button and button set whose
 * index and list come from the template.
 */
#include "framework/ui/tabs/TabButton.h"

#include "engine/content/Registered.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Tessane {

namespace {

class TabButtonGeneric : public TabButton {
    int Index() const override { return _index; }
    // Left out of the template, it is 0 and not the -1 of TabButton.
    int _index = Field("_index", 0);
};

class TabViewGenericButtonSet : public TabsViewButtonSet {
    std::vector<Ref<TabButton>> Buttons() const override { return _buttons; }
    std::vector<Ref<TabButton>> _buttons = Field("_buttons");
};

const Registered<TabButton> button{Unnamed, {{"OnButtonClicked", &TabButton::OnButtonClicked}}};
const Registered<TabButtonGeneric> genericButton;
const Registered<TabsViewButtonSet> buttonSet;
const Registered<TabViewGenericButtonSet> genericButtonSet;

}  // namespace

void TabButton::SetIsSelected(bool isSelected) {
    _isSelectedSwitch->SetState(isSelected);
    // Raised after the switch is set, and at each call with true, also for a button that was
    // selected already.
    if (isSelected) _buttonSelectedEvent();
}

}  // namespace Tessane
