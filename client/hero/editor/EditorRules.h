// The choices of the look editor.
#pragma once
#include "game/runtime/EmojiSlotData.h"

#include <functional>
#include <span>
#include <vector>

namespace Velmora {

// Tells the copies of one item apart.
struct EntryKey {
    int Index = 0;
    std::uint64_t ItemId = 0;
    bool operator==(const EntryKey&) const = default;
};

struct EntryMarks {
    bool IsSelected = false;
    bool IsActive = false;   // the mount that is being ridden
    bool IsNewCopy = false;  // of a mount
    bool operator==(const EntryMarks&) const = default;
};

struct ListState {
    std::uint64_t SelectedId = 0, ActiveId = 0;
    std::optional<EntryKey> Tapped{};  // without it, or when it is no longer in that place, the first copy is selected
    std::function<std::int64_t(std::uint64_t itemId)> NewCopies{};
};

// For a list with an entry for each copy. The first copy is marked as the active one, and the first copies without
// another mark as the new ones.
std::vector<EntryMarks> MarkEntries(std::span<const std::uint64_t> itemIds, const ListState& state);

// The slot that the next emoji goes to; none while the set is full.
std::optional<int> FirstEmptySlot(const EmojiSlots& slots);
std::optional<int> ActiveSlotAfterChange(const EmojiSlots& slots, std::optional<int> activeSlot, int changedSlot);

}  // namespace Velmora
