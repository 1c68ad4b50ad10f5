#pragma once
#include "engine/scene/Owner.h"
#include "game/runtime/rules/SeenList.h"

namespace Velmora {

namespace Bridge {
class Root;
class SeasonChest;
}  // namespace Bridge
class LocalDataManager;

// Which of the season's chests the player may open now. After each daily reload all of them count as new again.
class PlayerChests final : public Owner {
public:
    using ChestList = std::vector<std::shared_ptr<Bridge::SeasonChest>>;

    PlayerChests(const Bridge::Root& data, LocalDataManager& localDataManager);

    ChestList Get() const;  // in the order of their arrival; none while the player is not known
    bool IsNew(std::int64_t id) const { return !_seenChests.Contains(id); }
    bool IsSomethingNew(std::int64_t keysAmount) const;  // never without a key
    void MarkAsSeenAll();

private:
    const Bridge::Root& _data;
    SeenList<std::int64_t> _seenChests;
};

}  // namespace Velmora
