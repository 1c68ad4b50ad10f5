// The tab of Kestrow's look editor in which the player chooses the emojis that they take into battle.
#pragma once
#include "client/battle/emoji/EmojiSlot.h"
#include "framework/ui/lists/ScrolledSlots.h"
#include "game/runtime/EmojiSlotData.h"

namespace Velmora {

// One place of the set.
class EmojisEditorSlot : public Component {
public:
    void Setup(const EmojiSlotData& data, bool isSelected, Callback<> onButtonClicked);
    void OnButtonClicked() { _onButtonClickedAction(); }

private:
    Ref<EmojiSlot> _emoji = Field("_emoji");
    Ref<MultiSwitch> _isEmptySwitch = Field("_isEmptySwitch");
    Ref<MultiSwitch> _isSelectedSwitch = Field("_isSelectedSwitch");
    Callback<> _onButtonClickedAction;
};

// Lists the player's emojis, without those made of text. The ones in the set are marked as selected.
class EmojisPicker : public Component {
public:
    void Setup(std::function<bool()> canSelectSlot);
    void UpdateSelection();

    Event<const Bridge::StaticSkin&, bool> EmojiSelectedStateChangedEvent;

private:
    Ref<ScrolledSlots> _slots = Field("_slots");
    std::function<bool()> _canSelectSlot;
};

class EmojisEditor : public Component {
public:
    void Setup();

private:
    void OnEnable() override;
    void OnEmojiPicked(const Bridge::StaticSkin& emoji, bool isSelected);
    void OnSlotClicked(int index);
    void ShowSet();

    Ref<EmojisPicker> _emojisPicker = Field("_emojisPicker");
    Ref<Slots> _selectedEmojisPreview = Field("_selectedEmojisPreview");
    std::optional<int> _activeSlot;  // where the next one goes
};

}  // namespace Velmora
