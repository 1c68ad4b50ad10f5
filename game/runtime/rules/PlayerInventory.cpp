/*
 * Joins the player's inventory with the item catalogue, and compares both with lists kept on the
 * device to tell what is new. Items are seen by id, while mounts also have a saved number of seen
 * copies, and the difference from the owned number is what is new. Updates of the inventory note
 * the time of a gain, and updates of the catalogue or a login mark the free items as seen. Some
 * questions about mounts also correct the saved number, so they are not const.
 */
#include "game/runtime/rules/PlayerInventory.h"

#include "game/model/Root.h"
#include "game/runtime/LocalDataManager.h"

#include <algorithm>

namespace Velmora {

namespace {

constexpr int FreeQuality = 0;

}  // namespace

PlayerInventory::PlayerInventory(const Bridge::Root& data, LocalDataManager& localDataManager, LoggerWrapper logger)
    : EmojisSet(localDataManager, std::move(logger), *this),
      _data(data),
      _localDataManager(localDataManager),
      _seenSkins(localDataManager.SeenSkins),
      _seenSkinGroups(localDataManager.SeenSkinGroups),
      _knownSkins(localDataManager.PlayerSkins) {
    Listen<Bridge::SkinsInventory>(&PlayerInventory::OnSkinsInventory);
    Listen<Bridge::StaticSkins>(&PlayerInventory::MarkFreeSkinsAsSeen);
    // A login brings that player's own seen list, and the catalogue has come before it.
    Listen<Bridge::Login>(&PlayerInventory::MarkFreeSkinsAsSeen);
}

bool PlayerInventory::HasSkin(std::uint64_t id) const {
    if (!_data.StaticSkins.Present()) return false;
    const auto item = _data.StaticSkins.Get(id);
    // The catalogue decides first, so a free item needs no inventory entry.
    return (item && item->Quality.Value == FreeQuality) || _data.SkinsInventory.Contains(id);
}

bool PlayerInventory::IsMountActive(const Bridge::StaticSkin* skin) const {
    const Bridge::PlayerMount& mount = _data.Player.Mount;
    // The id alone is not enough, since the player's mount may have expired by the server's time.
    return skin && skin->Id.Value == mount.Id.Value && mount.IsActive(_data.ServerTimestamp.GetCurrentTimestamp());
}

bool PlayerInventory::IsItemActive(const Bridge::Skin* skin) const {
    return skin && IsMountActive(_data.StaticSkins.Get(skin->Id).get());
}

PlayerInventory::SkinList PlayerInventory::GetSkins(SkinType type, bool disableStacking, PlayerGender gender,
                                                    std::optional<std::uint64_t> skinGroupId) const {
    const auto isAskedFor = [&](const Bridge::StaticSkin& item) {
        return item.Type.Value == type && (!skinGroupId || item.SkinGroup.Value == *skinGroupId);
    };
    // Owned items are gathered first and their ids remembered, so that the free ones can be added
    // without repeating them.
    SkinList skins;
    std::unordered_set<std::uint64_t> listed;
    for (const auto& owned : _data.SkinsInventory.GetAll(_data.StaticSkins, gender)) {
        const auto item = _data.StaticSkins.Get(owned->Id);
        if (!isAskedFor(*item)) continue;
        // The mount that is being ridden has left the inventory.
        const std::size_t inStock = std::max<std::int64_t>(owned->Amount.Value, 0);
        // With 2 in stock and one being ridden, there are 3 entries without stacking and 1 with
        // it. A last copy that is being ridden gives 0 + 1, so it stays in the list.
        const std::size_t copies = inStock + (IsMountActive(item.get()) ? 1 : 0);
        if (copies == 0) continue;
        skins.insert(skins.end(), disableStacking ? copies : 1, item);
        listed.insert(owned->Id);
    }
    // The insert fails for an id that is already listed, which keeps out repeats. A free item
    // whose stock is 0 was not remembered above, so it still gets its entry here.
    for (const auto& item : _data.StaticSkins.GetAllByQuality(FreeQuality, gender))
        if (isAskedFor(*item) && listed.insert(item->Id.Value).second) skins.push_back(item);
    return skins;
}

// Id 0 is never new, so the marking methods below leave it out of the saved lists.
bool PlayerInventory::IsItNewSkin(std::uint64_t id) const { return id != 0 && !_seenSkins.Contains(id); }

bool PlayerInventory::IsItNewSkinGroup(std::uint64_t id) const { return id != 0 && !_seenSkinGroups.Contains(id); }

void PlayerInventory::MarkSkinAsSeen(std::uint64_t id) {
    if (IsItNewSkin(id)) _seenSkins.Add({id});
}

void PlayerInventory::MarkSkinGroupAsSeen(std::uint64_t id) {
    if (IsItNewSkinGroup(id)) _seenSkinGroups.Add({id});
}

void PlayerInventory::MarkAsNew(std::uint64_t id) {
    // The time is noted even if the item was not in the seen list.
    NoteNewItem();
    _seenSkins.Remove(id);
}

std::int64_t PlayerInventory::GetNewMountCopies(const Bridge::StaticSkin* staticSkin) {
    const auto owned = OwnedMountCopies(staticSkin);
    if (!owned) return 0;
    const std::int64_t seen = SeenMountCopies(staticSkin->Id.Value).value_or(0);
    // The saved number follows the owned one down. With 3 seen and 1 owned it becomes 1, so a copy
    // gained later gives 2 - 1 = 1 new; had it stayed at 3, that copy would go unnoticed.
    if (*owned >= seen) return *owned - seen;
    SetSeenMountCopies(staticSkin->Id.Value, *owned);
    return 0;
}

bool PlayerInventory::HasMountNewCopy(std::uint64_t mountId) {
    return GetNewMountCopies(_data.StaticSkins.Get(mountId).get()) > 0;
}

void PlayerInventory::SetMountCopyAsSeen(const Bridge::StaticSkin* staticSkin) {
    const auto owned = OwnedMountCopies(staticSkin);
    if (!owned) return;
    const std::int64_t seen = SeenMountCopies(staticSkin->Id.Value).value_or(0);
    // Marks one copy per call and stops at the owned number, so repeated calls cannot hide copies
    // that are still to come.
    if (seen < *owned) SetSeenMountCopies(staticSkin->Id.Value, seen + 1);
}

void PlayerInventory::RemoveMountSeenCopy(std::uint64_t mountId) {
    const std::int64_t seen = SeenMountCopies(mountId).value_or(0);
    // Lets a seen copy leave without changing what is new: 3 owned and 2 seen leave 1 new, as do 2
    // owned and 1 seen. The number does not go below 0.
    if (seen > 0) SetSeenMountCopies(mountId, seen - 1);
}

bool PlayerInventory::IsSomethingNew() {
    return IsSomethingNew(PlayerGender::Male) || IsSomethingNew(PlayerGender::Female);
}

bool PlayerInventory::IsSomethingNew(PlayerGender gender) {
    return IsAnyNew(gender, [](SkinType) { return true; });
}

bool PlayerInventory::IsSomethingNew(const std::vector<SkinType>& groups, PlayerGender gender) {
    return IsAnyNew(gender, [&](SkinType type) { return std::ranges::find(groups, type) != groups.end(); });
}

// Free items are looked up in the catalogue, since the inventory need not hold them. The second
// loop passes over entries with no copies left and those that the catalogue does not know.
bool PlayerInventory::IsAnyNew(PlayerGender gender, const std::function<bool(SkinType)>& counts) {
    for (const auto& item : _data.StaticSkins.GetAllByQuality(FreeQuality, gender))
        if (counts(item->Type.Value) && IsItNewSkin(item->Id.Value)) return true;
    for (const auto& [id, owned] : _data.SkinsInventory) {
        const auto item = _data.StaticSkins.Get(id);
        if (!item || owned->Amount.Value <= 0) continue;
        // For anything but a mount the number of new copies is 0, so its id alone decides.
        const bool isNew = IsItNewSkin(id) || GetNewMountCopies(item.get()) > 0;
        if (isNew && item->IsForGender(gender) && counts(item->Type.Value)) return true;
    }
    return false;
}

std::optional<std::int64_t> PlayerInventory::OwnedMountCopies(const Bridge::StaticSkin* staticSkin) const {
    if (!staticSkin || staticSkin->Type.Value != SkinType::Mount) return std::nullopt;
    const auto owned = _data.SkinsInventory.Get(staticSkin->Id.Value);
    // No inventory entry gives no value, unlike an entry with 0 copies. GetNewMountCopies lowers
    // the saved number only in the second case.
    return owned ? std::optional(owned->Amount.Value) : std::nullopt;
}

std::optional<std::int64_t> PlayerInventory::SeenMountCopies(std::uint64_t mountId) const {
    const auto& counts = _localDataManager.SeenMountsNumber.Get();
    const auto found = counts.find(mountId);
    return found == counts.end() ? std::nullopt : std::optional(found->second);
}

void PlayerInventory::SetSeenMountCopies(std::uint64_t mountId, std::int64_t count) {
    _localDataManager.SeenMountsNumber.Modify([&](auto& counts) { counts[mountId] = count; });
}

void PlayerInventory::NoteNewItem() {
    const std::int64_t now = _data.ServerTimestamp.GetCurrentTimestamp();
    // A time of 1 or less is not stored, so the last noted time stays.
    if (now > 1) _localDataManager.NewSkinTs.Set(now);
}

void PlayerInventory::OnSkinsInventory() {
    // An empty inventory must not replace the known ids, or every item would look gained at the
    // next update.
    if (_data.SkinsInventory.Empty()) return;
    std::vector<std::uint64_t> ids;
    bool hasGained = false;
    for (const auto& [id, owned] : _data.SkinsInventory) {
        ids.push_back(id);
        const auto seenCopies = SeenMountCopies(id);
        // A gain is an id that the last update did not have, or a mount with more copies than were
        // seen, such as 3 against 1. Where no number was saved, only the id counts.
        if (!_knownSkins.Contains(id) || (seenCopies && owned->Amount.Value > *seenCopies)) hasGained = true;
    }
    if (hasGained) NoteNewItem();
    // Replaced only after the loop, which needs the ids of the previous update.
    _knownSkins.Set(std::move(ids));
}

// Everybody has the free items, so they are added to the seen list for both genders instead of
// showing up as gains. Ids already in that list are kept.
void PlayerInventory::MarkFreeSkinsAsSeen() {
    if (!_data.StaticSkins.Present()) return;
    std::vector<std::uint64_t> ids;
    for (const PlayerGender gender : {PlayerGender::Male, PlayerGender::Female})
        for (const auto& item : _data.StaticSkins.GetAllByQuality(FreeQuality, gender))
            if (item->Id.Value != 0) ids.push_back(item->Id.Value);
    _seenSkins.Add(ids);
}

}  // namespace Velmora
