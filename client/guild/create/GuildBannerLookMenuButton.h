/*
 * Ties a tab to the banner element it stands for. The editor reads the element to fill its list,
 * and tells the tab whether it is the selected one.
 */
#pragma once
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/guild/GuildBannerLook.h"

namespace Velmora {

// The parameter has no name because only its type matters: it picks the overload for this enum.
constexpr std::string_view NamesOf(GuildBannerLookElement) {
    return "None Icon IconColor Crown Flag FlagColor Flag2Color";
}

// A tab of the banner editor.
class GuildBannerLookMenuButton : public Component {
public:
    GuildBannerLookElement Element() const { return _element; }
    void MarkSelected(bool isSelected) { _selectedSwitch->SetState(isSelected); }

private:
    GuildBannerLookElement _element = Field("_element");
    Ref<MultiSwitch> _selectedSwitch = Field("_selectedSwitch");
};

}  // namespace Velmora
