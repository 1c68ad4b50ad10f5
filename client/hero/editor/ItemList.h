#pragma once
#include "client/hero/editor/EditorRules.h"
#include "framework/ui/lists/Slots.h"
#include "game/model/player/PlayerMount.h"
#include "game/runtime/rules/PlayerInventory.h"

namespace Velmora {

using SkinList = PlayerInventory::SkinList;

// The player's items of a kind, the best first, and each once for every copy.
SkinList BestFirst(SkinType type, PlayerGender gender, std::optional<std::uint64_t> skinGroupId = {});

// Fills a list of BasicHeroLookElement with items, and remembers which of its entries are marked.
class ItemList : public Owner {
public:
    void Show(Slots& slots, const SkinList& items, std::uint64_t selectedId, const Callback<EntryKey>& onTap);
    void Forget() { SelectedItem = ActiveItem = std::nullopt; }

    std::optional<EntryKey> SelectedItem, ActiveItem;
};

// The mount that is ridden, and the one that is being tried on.
struct MountChoice {
    void Reset();  // both become the player's, if it is running
    // A tap on an entry selects its mount, and a second one takes it off again.
    void Toggle(const EntryKey& entry, ItemList& list);

    const std::optional<Bridge::PlayerMount>& Shown() const { return Selected ? Selected : Stored; }
    std::uint64_t ShownId() const { return Shown() ? Shown()->Id.Value : 0; }

    std::optional<Bridge::PlayerMount> Stored, Selected;
};

}  // namespace Velmora
