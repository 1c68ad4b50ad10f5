#pragma once
#include "engine/scene/Owner.h"
#include "game/model/player/PlayerGender.h"
#include "game/model/player/SkinType.h"
#include "game/runtime/rules/EmojisSet.h"
#include "game/runtime/rules/SeenList.h"

namespace Velmora {

namespace Bridge {
class Root;
class Skin;
class StaticSkin;
}  // namespace Bridge

// Which items the player has, and which of them are not seen yet. Those of quality 0 are free: everybody has them.
// An item that is null is neither active nor new.
class PlayerInventory final : public Owner {
public:
    using SkinList = std::vector<std::shared_ptr<const Bridge::StaticSkin>>;

    // Make it after the data manager, which must be the first to hear of a login.
    PlayerInventory(const Bridge::Root& data, LocalDataManager& localDataManager, LoggerWrapper logger);

    bool HasSkin(std::uint64_t id) const;  // also when no copy is left
    bool IsMountActive(const Bridge::StaticSkin* skin) const;
    bool IsItemActive(const Bridge::StaticSkin* skin) const { return IsMountActive(skin); }
    bool IsItemActive(const Bridge::Skin* skin) const;

    // What the look screens list: the owned items, then the free ones. With `disableStacking` there is an entry for
    // each copy, and one more for the mount that is being ridden. Group 0 stands for the items that are in none.
    SkinList GetSkins(SkinType type, bool disableStacking, PlayerGender gender,
                      std::optional<std::uint64_t> skinGroupId = {}) const;

    bool IsItNewSkin(std::uint64_t id) const;
    bool IsItNewSkinGroup(std::uint64_t id) const;
    void MarkSkinAsSeen(std::uint64_t id);
    void MarkSkinGroupAsSeen(std::uint64_t id);
    void MarkAsNew(std::uint64_t id);

    // Mounts are seen copy by copy. Asking forgets the seen copies that the player no longer has.
    std::int64_t GetNewMountCopies(const Bridge::StaticSkin* staticSkin);
    bool HasMountNewCopy(std::uint64_t mountId);
    void SetMountCopyAsSeen(const Bridge::StaticSkin* staticSkin);
    void RemoveMountSeenCopy(std::uint64_t mountId);

    bool IsSomethingNew();  // for either gender
    bool IsSomethingNew(PlayerGender gender);
    bool IsSomethingNew(const std::vector<SkinType>& groups, PlayerGender gender);

    Velmora::EmojisSet EmojisSet;

private:
    bool IsAnyNew(PlayerGender gender, const std::function<bool(SkinType)>& counts);
    std::optional<std::int64_t> OwnedMountCopies(const Bridge::StaticSkin* staticSkin) const;
    std::optional<std::int64_t> SeenMountCopies(std::uint64_t mountId) const;
    void SetSeenMountCopies(std::uint64_t mountId, std::int64_t count);
    void NoteNewItem();
    void OnSkinsInventory();
    void MarkFreeSkinsAsSeen();

    const Bridge::Root& _data;
    LocalDataManager& _localDataManager;
    SeenList<std::uint64_t> _seenSkins, _seenSkinGroups;
    SeenList<std::uint64_t> _knownSkins;  // those of the last update
};

}  // namespace Velmora
