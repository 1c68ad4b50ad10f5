#pragma once
#include "framework/net/mirror/Entity.h"

namespace Velmora::Bridge {

// How far a player has come in the season pass. Tiers count from 1, and modulo 32; `premium` picks the track.
class PlayerSeasonPassData : public Entity {
public:
    bool IsPremiumActive(std::int64_t now) const { return now < ExpireTs.Value; }
    // Also true while the player's points are not known.
    bool HasReached(int points) const { return !Points.Present() || Points.Value >= points; }
    bool IsTaken(int no, bool premium) const;
    int GetMaxTakenNo(bool premium) const;  // 0 if none is
    void SetAsTaken(int no, bool premium);  // ahead of the server's answer; 0 stands for no tier

    Primitive<int> Points, PointsRank;
    Primitive<int> TakenNormal, TakenPremium;  // a bit for each claimed tier
    Primitive<std::int64_t> ExpireTs;          // of the premium pass

protected:
    void List(Members& members) override;
};

}  // namespace Velmora::Bridge
