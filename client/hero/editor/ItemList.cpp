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
    std::ranges::stable_sort(items, std::ranges::greater(), [](const auto& item) { return item->Quality.Value; });
    return items;
}

void ItemList::Show(Slots& slots, const SkinList& items, std::uint64_t selectedId, const Callback<EntryKey>& onTap) {
    PlayerInventory& inventory = GameServices::Game()->PlayerInventory();
    ListState state{.SelectedId = selectedId, .Tapped = SelectedItem, .NewCopies = [&](std::uint64_t id) {
                        return inventory.GetNewMountCopies(GameServices::Data()->StaticSkins.Get(id).get());
                    }};
    std::vector<std::uint64_t> ids;
    for (const auto& item : items) {
        ids.push_back(item->Id.Value);
        if (inventory.IsItemActive(item.get())) state.ActiveId = item->Id.Value;
    }
    const std::vector<EntryMarks> marks = MarkEntries(ids, state);

    Forget();
    slots.RebuildSlots(static_cast<int>(items.size()), [&](BasicHeroLookElement& element, int index) {
        const EntryKey key{index, ids[index]};
        if (marks[index].IsSelected) SelectedItem = key;
        if (marks[index].IsActive) ActiveItem = key;
        element.Setup(items[index], marks[index], Late([onTap, key] { onTap(key); }));
    });
}

void MountChoice::Reset() {
    const Bridge::PlayerMount& mount = GameServices::Data()->Player.Mount;
    Selected = Stored = mount.IsActive(GameServices::GetCurrentTimestamp()) ? std::optional(mount) : std::nullopt;
}

void MountChoice::Toggle(const EntryKey& entry, ItemList& list) {
    if (Selected && Selected->Id.Value == entry.ItemId && list.SelectedItem == entry) {
        Selected.reset();
        list.SelectedItem.reset();
        return;
    }
    const bool isStored = Stored && Stored->Id.Value == entry.ItemId;
    Selected.emplace(entry.ItemId, isStored ? Stored->ExpiredTime.Value : Bridge::PlayerMount::NeverExpires);
    list.SelectedItem = entry;
}

}  // namespace Velmora
