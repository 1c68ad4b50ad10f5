/*
 * Finds, for a screen, the fixed entry that says which gift groups it draws on; the reference
 * stays valid because the table is static.
 */
#include "client/season/results/SeasonResult.h"

#include <stdexcept>

namespace Velmora {

namespace {

using enum Bridge::Gift::Group;

// The last column stands in for a rank that neither gift has: 0 or 1 goes to the label as a
// number, std::nullopt as no value.
constexpr SeasonResult SeasonResults[] = {
    {PanelType::SeasonIndividualReward, SeasonRank, None, false, std::nullopt},
    {PanelType::SeasonGuildReward, League, None, true, std::nullopt},
    {PanelType::SeasonIndividualTrophy, None, PTrophy, false, std::nullopt},
    {PanelType::SeasonGuildTrophy, None, GTrophy, true, 0},
    {PanelType::SeasonIndividualTrophyAndRewards, SeasonRank, PTrophy, false, 1},
    {PanelType::SeasonGuildTrophyAndRewards, League, GTrophy, true, 1},
};

}  // namespace

const SeasonResult& SeasonResultOn(PanelType screen) {
    for (const SeasonResult& result : SeasonResults)
        if (result.Screen == screen) return result;
    throw std::invalid_argument("this screen shows no result of a season");
}

}  // namespace Velmora
