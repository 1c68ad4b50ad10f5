#pragma once
#include "framework/net/mirror/Map.h"

namespace Velmora::Bridge {

// How many guilds of a division go up and down at the end of a season.
struct DivisionPromotion {
    static constexpr int GUILDS_IN_DIVISION = 16;

    int PromoteCount = 0, DemoteCount = 0;
    static constexpr auto Positions = std::tuple{&DivisionPromotion::PromoteCount, &DivisionPromotion::DemoteCount};
};

// By division number.
class DivisionPromotionSetup : public Map<int, DivisionPromotion> {};

}  // namespace Velmora::Bridge
