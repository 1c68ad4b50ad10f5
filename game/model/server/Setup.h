#pragma once
#include "framework/net/mirror/Array.h"
#include "game/model/season/DivisionPromotionSetup.h"

namespace Velmora::Bridge {

// The numbers and addresses that the server sets for all players.
class Setup : public Entity {
public:
    // What winning a line is worth, counted from 0. A line outside the list is worth 1; with no list yet, 0.
    int GetLinePoints(int lineIndex) const;

    Primitive<int> GuildCreateCostGems;
    Primitive<int> GuildMembersCount;  // at most
    Array<int> LinePoints;
    Primitive<float> SkirmishBon;  // a factor; absent: no bonus
    Primitive<int> SkirmishEnergy, RatePopupEnergy;
    Primitive<int> EnergyLimit;                     // up to which energy renews by itself
    Primitive<int> EnergyRenewIntervalSeconds;      // for one point
    Primitive<int> EnergyRenewIntervalPassSeconds;  // with the premium season pass
    Primitive<std::string> AssetsUrl, AvatarUrl, MessagesAssetsUrl;
    Bridge::DivisionPromotionSetup DivisionPromotionSetup;
    Primitive<int> ChatMaxLen;

protected:
    void List(Members& members) override;
};

}  // namespace Velmora::Bridge
