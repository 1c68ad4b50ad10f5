/*
 * Answers where a player stands in a season pass and what its premium side adds up to. The queries
 * start from Get, which picks one season's tiers in catalogue order. Nothing here sorts them, so
 * "first" and "last" mean progress only while the catalogue lists tiers by rising points.
 */
#include "game/model/catalogue/StaticSeasonPass.h"

#include "game/model/player/Player.h"

#include <algorithm>

namespace Velmora::Bridge {

namespace {

// An id of 0 stands for no skin. The search keeps the order of first mention: 7, 9, 7 become skin
// 7 twice, then skin 9 once.
void CountSkin(std::vector<SkinItemConfig>& skins, std::uint64_t id) {
    if (id == 0) return;
    const auto known = std::ranges::find(skins, id, &SkinItemConfig::Id);
    if (known == skins.end())
        skins.emplace_back(id, 1);
    else
        ++known->Amount;
}

}  // namespace

void SpecialTierReward::List(Members& members) { Reward::List(members("is_special", IsSpecial)); }

void SeasonPassTier::List(Members& members) {
    members("no", No)("season_no", SeasonNo)("pts", Points)("normal", NormalRewards)("premium", PremiumRewards);
    members("is_special", IsSpecialData);
}

std::vector<std::shared_ptr<const SeasonPassTier>> StaticSeasonPass::Get(int seasonNo) const {
    return FindAll([&](const SeasonPassTier& tier) { return tier.SeasonNo.Value == seasonNo; });
}

std::shared_ptr<const SeasonPassTier> StaticSeasonPass::GetLast(int seasonNo) const {
    const auto tiers = Get(seasonNo);
    return tiers.empty() ? nullptr : tiers.back();
}

std::shared_ptr<const SeasonPassTier> StaticSeasonPass::GetFirst(const PlayerSeasonPassData& data, int seasonNo) const {
    // Points that have not arrived must not be taken for 0. A tier that needs exactly the player's
    // points is reached: of tiers at 100, 200 and 300, a player with 200 gets the one at 300.
    if (data.Points.Present())
        for (const auto& tier : Get(seasonNo))
            if (tier->Points.Value > data.Points.Value) return tier;
    return GetLast(seasonNo);
}

ItemConfigs StaticSeasonPass::SumPremiumRewards(const Player& player, int seasonNo, bool onlyReached) const {
    std::uint64_t energy = 0, xp = 0, gems = 0, attackPoints = 0;
    std::vector<SkinItemConfig> skins;
    for (const auto& tier : Get(seasonNo)) {
        // The same border as in GetFirst: with 200 points, the tier at 200 still counts.
        if (onlyReached && tier->Points.Value > player.SeasonPassData.Points.Value) continue;
        const Reward& reward = tier->PremiumRewards;
        energy += reward.Energy.Value;
        xp += reward.Xp.Value + XpFromPercent(reward.XpPercent.Value, player);
        gems += reward.Gems.Value;
        attackPoints += reward.AttackPoints.Value;
        // A tier can name skins in its list and in SkinId. Both count, so an id that stands in
        // both is added twice.
        for (const std::uint64_t id : reward.Skins) CountSkin(skins, id);
        CountSkin(skins, reward.SkinId.Value);
    }

    // Totals of zero leave no item, so a season without tiers gives an empty list.
    ItemConfigs items;
    EnergyItemConfig::AppendUnlessZero(items, energy);
    XpItemConfig::AppendUnlessZero(items, xp);
    GemItemConfig::AppendUnlessZero(items, gems);
    AttackPointsItemConfig::AppendUnlessZero(items, attackPoints);
    for (const SkinItemConfig& skin : skins) items.push_back(std::make_shared<SkinItemConfig>(skin));
    return items;
}

}  // namespace Velmora::Bridge
