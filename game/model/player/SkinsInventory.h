#pragma once
#include "framework/net/mirror/Map.h"
#include "game/model/player/PlayerGender.h"
#include "game/model/player/SkinType.h"

namespace Velmora::Bridge {

class StaticSkins;

// The player's copies of one item of the catalogue.
class Skin : public Entity {
public:
    std::uint64_t Id = 0;
    Plain<std::int64_t> Amount;

protected:
    void List(Members& members) override;
};

// What the player owns, by item id. The queries that take the catalogue skip items that it lacks.
class SkinsInventory : public Map<std::uint64_t, Skin> {
public:
    std::shared_ptr<Skin> Get(std::uint64_t id) const { return Find(id); }
    std::int64_t GetAmount(const StaticSkins& skins, SkinType type) const;  // a negative amount counts as 0
    std::vector<std::shared_ptr<Skin>> GetAll(const StaticSkins& skins, PlayerGender gender) const;
};

}  // namespace Velmora::Bridge
