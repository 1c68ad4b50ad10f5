#pragma once
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/model/guild/Guilds.h"

namespace Velmora {

// A row in the list of required levels, or in that of guild types.
class GuildOptionSlot : public Component {
public:
    // How an option reads, in a row or elsewhere.
    static void Write(TextSetter& label, int requiredLevel);
    static void Write(TextSetter& label, GuildType type);

    template <class Option>
    void Setup(Option option, bool isSelected, Callback<> onSelected) {
        Write(*_label, option);
        _selected->SetState(isSelected);
        _onSelected = std::move(onSelected);
    }
    void OnClick() { _onSelected(); }

private:
    Ref<TextSetter> _label = Field("_label");
    Ref<MultiSwitch> _selected = Field("_selected");
    Callback<> _onSelected;
};

}  // namespace Velmora
