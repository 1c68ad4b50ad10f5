/*
 * Builds the sorted lists of items and keeps the player's choice in step with the entries on
 * screen. Show collects the ids and their state, lets MarkEntries decide the marks and derives
 * Chosen from them again. TryOnOrTakeOff changes only Chosen, so the marks are out of date until
 * the next Show.
 */
#include "client/hero/editor/ItemList.h"

#include "client/hero/editor/HeroLookElements.h"
#include "client/shell/GameServices.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

#include <algorithm>

namespace Velmora {

SkinList BestFirst(SkinType type, PlayerGender gender, std::optional<std::uint64_t> skinGroupId) {
    SkinList items =
        GameServices::Game()->PlayerInventory().GetSkins(type, /*disableStacking=*/true, gender, skinGroupId);
    // Stable, so that items of equal quality keep the inventory's order: qualities 2, 5, 2 become
    // 5, 2, 2 with the two 2s as they were.
    std::ranges::stable_sort(items, std::ranges::greater(), [](const auto& item) { return item->Quality.Value; });
    return items;
}

Bridge::PlayerMount RiddenMount() {
    const Bridge::PlayerMount& mount = GameServices::Data()->Player.Mount;
    // The model can still hold a mount whose time is up, which counts as none here.
    return mount.IsActive(GameServices::GetCurrentTimestamp()) ? mount : Bridge::PlayerMount();
}

void ItemList::Show(Slots& slots, const SkinList& items, std::uint64_t selectedId, const Callback<EntryKey>& onTap) {
    PlayerInventory& inventory = GameServices::Game()->PlayerInventory();
    ListState state{.SelectedId = selectedId, .Tapped = Chosen, .NewCopies = [&](std::uint64_t id) {
                        return inventory.GetNewMountCopies(GameServices::Data()->StaticSkins.Get(id).get());
                    }};
    std::vector<std::uint64_t> ids;
    for (const auto& item : items) {
        ids.push_back(item->Id.Value);
        if (inventory.IsItemActive(item.get())) state.ActiveId = item->Id.Value;
    }
    const std::vector<EntryMarks> marks = MarkEntries(ids, state);

    // Cleared only now, because the marks above depend on it. It stays empty if no entry is
    // selected, or if the selected one is active.
    Chosen.reset();
    slots.RebuildSlots(static_cast<int>(items.size()), [&](BasicHeroLookElement& element, int index) {
        const EntryKey key{index, ids[index]};
        if (marks[index].IsSelected && !marks[index].IsActive) Chosen = key;
        element.Setup(items[index], marks[index], Late([onTap, key] { onTap(key); }));
    });
}

// ---- In a list of mounts

Bridge::PlayerMount ItemList::ShownMount() const {
    // A mount that is only tried on has no end time yet.
    return Chosen ? Bridge::PlayerMount(Chosen->ItemId, Bridge::PlayerMount::NeverExpires) : RiddenMount();
}

void ItemList::TryOnOrTakeOff(const EntryKey& mount) { Chosen = Chosen == mount ? std::nullopt : std::optional(mount); }

// Chosen must hold an entry, as it is read without a test.
void ItemList::ActivateChosenMount(Callback<bool> onAnswered) {
    PlayerActions& actions = GameServices::Game()->PlayerActions;
    actions.EndMountPreview();
    actions.ActivateMount(Chosen->ItemId, Late(_activation, [this, mount = Chosen, onAnswered](bool isAccepted) {
                              // The player may have tapped another mount while waiting. If 4 was
                              // sent and 9 is chosen by now, 9 stays. A refusal leaves the choice
                              // as it is too.
                              if (isAccepted && Chosen == mount) Chosen.reset();
                              onAnswered(isAccepted);
                          }));
}

}  // namespace Velmora
