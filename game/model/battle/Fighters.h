#pragma once
#include "framework/net/mirror/Map.h"
#include "game/model/player/PlayerMount.h"
#include "game/model/player/PlayerSkin.h"

namespace Velmora::Bridge {

// One player on one line of a battle.
class FighterLog : public Entity {
public:
    static std::int64_t KeyOf(const JsonView& json);
    std::string Name() const;  // as it is shown

    Primitive<std::int64_t> Id;  // the player's
    Primitive<std::string> NameData;
    Primitive<std::int64_t> Score;
    Primitive<int> Team;       // 1: the battle's first guild; anything else: its second
    Primitive<int> LineOwner;  // 1: it is their own line; 0: they are a guest on it; absent: neither
    Primitive<PlayerSkin> Skin;
    PlayerMount Mount;
    Primitive<std::int64_t> ShieldsCrushed;
    Primitive<std::int64_t> ShieldCrushedTimestamp;  // of the latest
    Primitive<std::string> CountryCode;
    Primitive<std::uint64_t> Emoji;

protected:
    void List(Members& members) override;
};

class Fighters : public Map<std::int64_t, FighterLog> {};  // of one line, by player id
class BattleLines : public Map<int, Fighters> {};          // by line index

}  // namespace Velmora::Bridge

namespace Velmora {

using FighterList = std::vector<std::shared_ptr<const Bridge::FighterLog>>;

// Owners of the line first, then the higher score; equals keep their order. `held` is what the screen does not show
// yet of the player's score.
void SortFighters(FighterList& team, std::int64_t playerId = 0, std::int64_t held = 0);

}  // namespace Velmora
