#pragma once
#include "framework/net/mirror/Tree.h"
#include "game/model/rewards/ItemConfig.h"

namespace Velmora::Bridge {

class Player;

// The server's record of what something gives: a message, a tier, a place in a ranking, a chest.
class Reward : public Entity {
public:
    virtual bool IsDuplicate() const { return false; }
    // The skins, then attack points, gems, energy, experience and season points, without those of which there are 0. A
    // record that gives nothing says so in the log.
    virtual ItemConfigs Get() const;
    std::uint64_t GetExactXpFromXpPercent(const Player& player) const;

    Primitive<std::uint64_t> SkinId, Gems, Energy, Xp, AttackPoints;
    Primitive<float> XpPercent;  // of the span of the player's level
    Array<std::uint64_t> Skins;
    Array<std::int64_t> SkinsAmount;  // of each of Skins, by position
    Primitive<std::uint64_t> SeasonPassPoints;

protected:
    void List(Members& members) override;
};

// The experience that a share of the player's level is worth, as screens and sums show it. It is worked out in single
// precision, so it may be a little off GetExactXpFromXpPercent. Both are 0 while the level's bounds are not known.
std::uint64_t XpFromPercent(float percent, const Player& player);

}  // namespace Velmora::Bridge
