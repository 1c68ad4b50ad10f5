#pragma once
#include <string_view>

namespace Velmora {

enum class GiftType {
    None,
    Xp,
    Energy,
    Score,
    SuperXp,
    SuperEnergy,
    SuperScore,
    XpLost,
    ShLost,
    XpProtect,
    SeasonPassPoints,
    Gems
};
constexpr std::string_view NamesOf(GiftType) {
    return "None Xp Energy Score SuperXp SuperEnergy SuperScore XpLost ShLost XpProtect SeasonPassPoints Gems";
}

constexpr bool IsAttackPoints(GiftType type) { return type == GiftType::Score || type == GiftType::SuperScore; }

}  // namespace Velmora
