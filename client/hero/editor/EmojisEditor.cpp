/*
 * Lets the player fill the places of the emoji set from a list of the emojis they own. The set in
 * the player's inventory is what both the picker and the preview read; the editor itself adds just
 * the active slot, where the next pick goes. A tap in the picker raises an event, on which the
 * editor writes to the set. SelectedEmojisChangedEvent then moves the active slot and redraws the
 * preview.
 */
#include "client/hero/editor/EmojisEditor.h"

#include "client/hero/editor/HeroLookElements.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/catalogue/StaticSkins.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/rules/PlayerInventory.h"

namespace Velmora {

namespace {

const Registered<EmojisEditorSlot> editorSlot{{"OnButtonClicked", &EmojisEditorSlot::OnButtonClicked}};
const Registered<EmojisPicker> picker;
const Registered<EmojisEditor> editor;

EmojisSet& Set() { return GameServices::Game()->PlayerInventory().EmojisSet; }

// Gives the first place that holds the emoji, or nothing when it is in none.
std::optional<int> SlotOf(const Bridge::StaticSkin& emoji) {
    for (int index = 0; index < AmountOfEmojisInSet; ++index)
        if (Set().GetEmojiAtIndex(index).SkinId == emoji.Id.Value) return index;
    return std::nullopt;
}

}  // namespace

void EmojisEditorSlot::Setup(const EmojiSlotData& data, bool isSelected, Callback<> onButtonClicked) {
    _onButtonClickedAction = std::move(onButtonClicked);
    _isEmptySwitch->SetState(data.IsEmpty());
    _isSelectedSwitch->SetState(isSelected);
    if (data.SkinId) _emoji->Setup(*data.SkinId);
}

// ---- The picker

void EmojisPicker::Setup(std::function<bool()> canSelectSlot) {
    _canSelectSlot = std::move(canSelectSlot);
    UpdateSelection();
}

void EmojisPicker::UpdateSelection() {
    auto emojis = GameServices::Game()->PlayerInventory().GetSkins(SkinType::Emoji, /*disableStacking=*/false,
                                                                   PlayerGender::Male);
    std::erase_if(emojis, [](const auto& emoji) { return IsTextEmoji(emoji->Id.Value); });
    _slots->RebuildSlots(static_cast<int>(emojis.size()), [&](BasicHeroLookElement& slot, int index) {
        const auto emoji = emojis[index];
        const bool isSelected = SlotOf(*emoji).has_value();
        slot.Setup(emoji, {.IsSelected = isSelected}, Late([this, emoji, isSelected] {
                       // The state from the time of drawing decides what a tap means. Taking a
                       // marked emoji out needs no active slot, while putting one in is dropped
                       // when there is none.
                       if (isSelected || _canSelectSlot()) EmojiSelectedStateChangedEvent(*emoji, !isSelected);
                       UpdateSelection();
                   }));
    });
}

// ---- The editor

void EmojisEditor::OnEnable() {
    Listen(_emojisPicker->EmojiSelectedStateChangedEvent, &EmojisEditor::OnEmojiPicked);
    Listen<SelectedEmojisChangedEvent>([this](const SelectedEmojisChangedEvent& event) {
        // Worked out before ShowSet, which marks the slot that equals it.
        _activeSlot = ActiveSlotAfterChange(Set().GetCurrentEmojis(), _activeSlot, event.ChangedSlotIndex);
        ShowSet();
    });
}

void EmojisEditor::Setup() {
    _activeSlot = FirstEmptySlot(Set().GetCurrentEmojis());
    ShowSet();
    // The picker keeps this question beyond the call, so the editor is held by a Ref that is
    // checked first. Once it is gone the answer is no.
    _emojisPicker->Setup([self = Ref<EmojisEditor>(this)] { return self && self->_activeSlot; });
}

void EmojisEditor::ShowSet() {
    _selectedEmojisPreview->RebuildSlots(AmountOfEmojisInSet, [this](EmojisEditorSlot& slot, int index) {
        slot.Setup(Set().GetEmojiAtIndex(index), _activeSlot == index, Late([this, index] { OnSlotClicked(index); }));
    });
}

void EmojisEditor::OnEmojiPicked(const Bridge::StaticSkin& emoji, bool isSelected) {
    if (isSelected && _activeSlot) Set().AddEmoji(emoji.Id.Value, *_activeSlot);
    // An emoji that is in no place is left alone.
    if (const auto slot = SlotOf(emoji); !isSelected && slot) Set().RemoveEmoji(*slot);
}

void EmojisEditor::OnSlotClicked(int index) {
    if (Set().GetEmojiAtIndex(index).IsEmpty()) {
        _activeSlot = index;
        ShowSet();
    } else {
        // Emptying a place does not make it active here; that is left to the event's handler. The
        // picker does not listen for changes of the set, so it has to be told.
        Set().RemoveEmoji(index);
        _emojisPicker->UpdateSelection();
    }
}

}  // namespace Velmora
