/*
 * Decides which entries of a list with copies get a mark, and which emoji slot is active next. The
 * functions keep no state and work only on their arguments; places are indexes from 0.
 */
#include "client/hero/editor/EditorRules.h"

#include <algorithm>
#include <map>

namespace Velmora {

std::vector<EntryMarks> MarkEntries(std::span<const std::uint64_t> itemIds, const ListState& state) {
    // An id that is not in the list gives the list's size, which no entry has as its index, so
    // nothing gets that mark.
    const auto firstOf = [&](std::uint64_t id) { return std::ranges::find(itemIds, id) - itemIds.begin(); };
    const auto& tapped = state.Tapped;
    const bool holdsTapped = tapped && tapped->ItemId == state.SelectedId && tapped->Index < std::ssize(itemIds) &&
                             itemIds[tapped->Index] == tapped->ItemId;
    const auto selected = holdsTapped ? tapped->Index : firstOf(state.SelectedId);
    const auto active = firstOf(state.ActiveId);

    std::vector<EntryMarks> marks;
    std::map<std::uint64_t, std::int64_t> candidates;
    for (const std::uint64_t id : itemIds) {
        EntryMarks entry{.IsSelected = std::ssize(marks) == selected, .IsActive = std::ssize(marks) == active};
        // A selected or active copy is not counted as a candidate. For ids 5, 5, 5 with the first
        // selected and one new copy, the second is marked and the third is not.
        entry.IsNewCopy = !entry.IsSelected && !entry.IsActive && candidates[id]++ < state.NewCopies(id);
        marks.push_back(entry);
    }
    return marks;
}

std::optional<int> FirstEmptySlot(const EmojiSlots& slots) {
    const auto empty = std::ranges::find_if(slots, &EmojiSlotData::IsEmpty);
    return empty == slots.end() ? std::nullopt : std::optional(static_cast<int>(empty - slots.begin()));
}

std::optional<int> ActiveSlotAfterChange(const EmojiSlots& slots, std::optional<int> activeSlot, int changedSlot) {
    // An emptied slot becomes the active one. Filling the active slot moves on to the first empty
    // slot, or to none in a full set; filling another slot changes nothing.
    if (slots[changedSlot].IsEmpty()) return changedSlot;
    return activeSlot == changedSlot ? FirstEmptySlot(slots) : activeSlot;
}

}  // namespace Velmora
