/*
 * Holds the season's rules as plain functions: they get the model and the time as arguments and
 * return values for the widgets to show. ScheduleOf sorts by PhaseOf, and OwnBattleOn searches
 * that sorted list. BannerRewardsOf marks a tier's rewards as taken or not before SumRewards
 * merges them.
 */
#include "client/season/league/LeagueRules.h"

#include "client/season/SumRewards.h"
#include "game/model/Root.h"

#include <algorithm>

namespace Velmora {

DivisionChange DivisionChangeOf(const Bridge::DivisionPromotionSetup& promotions, int division, int place) {
    const auto promotion = promotions.Find(division);
    if (place <= 0 || !promotion) return DivisionChange::Unknown;
    if (place <= promotion->PromoteCount) return DivisionChange::Rises;
    // With 10 guilds and 2 to demote, 8 is the last place to stay and 9 falls. Promotion is tested
    // first, so it wins where the two ranges overlap.
    const int lastToStay = Bridge::DivisionPromotion::GUILDS_IN_DIVISION - promotion->DemoteCount;
    return place > lastToStay ? DivisionChange::Falls : DivisionChange::Stays;
}

std::array<int, 4> PlayerRowsAround(int ownRow, int rowCount) {
    // Of 10 rows, own row 5 gives 0, 4, 5, 6. The last row, 9, starts one earlier and gives 0, 7,
    // 8, 9. The lower bound of 1 keeps the leader from showing twice: own rows 0 and -1 both give
    // 0, 1, 2, 3.
    const int second = std::max(1, ownRow - (ownRow == rowCount - 1 ? 2 : 1));
    return {0, second, second + 1, second + 2};
}

std::vector<std::shared_ptr<const Bridge::SeasonChest>> OpenSeasonChests(const Bridge::Root& data, std::int64_t now) {
    const auto chests = data.Season.Chests.FindAll([&](const Bridge::SeasonChest& chest) {
        const auto known = data.StaticChests.GetChest(chest.Id.Value);
        // A chest that the catalogue lacks is not held back by level; its time alone decides.
        return chest.AreMetRequirements(now) && (!known || known->AreMetRequirements(data.Player.Level.Value));
    });
    return {chests.begin(), chests.end()};
}

BattlePhase PhaseOf(const Bridge::ScheduledBattle& battle, const Bridge::Root& data, std::int64_t now) {
    const std::int64_t start = battle.StartTimestamp.Value;
    // A battle that starts exactly now is still to come.
    if (start >= now) return BattlePhase::ToCome;
    // Only the own guild's battles are known whole. The others last as long.
    const auto own = data.BattleLog.GetBattle(data.BattleLog.GetCurrentBattle(data.Player.GuildId.Value, now));
    // Without a current battle of the own guild the length is 0, and a battle that has started
    // counts as over.
    const std::int64_t length = own ? own->Actions().GetEndTimestamp() - own->Actions().GetStartTimestamp() : 0;
    return now < start + length ? BattlePhase::Running : BattlePhase::Over;
}

Bridge::LeaguePreview::BattleList ScheduleOf(Bridge::LeaguePreview::Day day, const Bridge::Root& data,
                                             std::int64_t now) {
    auto battles = data.LeaguePreview.GetBattles(day);
    // Sorts by the enum's order, so running battles come before those to come and those that are
    // over. The sort must be stable to keep the day's own order within a phase.
    std::ranges::stable_sort(battles, {}, [&](const auto& battle) { return PhaseOf(*battle, data, now); });
    return battles;
}

std::shared_ptr<const Bridge::ScheduledBattle> OwnBattleOn(Bridge::LeaguePreview::Day day, const Bridge::Root& data,
                                                           std::int64_t now) {
    const std::int64_t guild = data.Player.GuildId.Value;
    for (const auto& battle : ScheduleOf(day, data, now))
        if (battle->GuildId1.Value == guild || battle->GuildId2.Value == guild) return battle;
    return nullptr;
}

float ShareOfTheWay(int points, int basePoints, int targetPoints) {
    // Also settles the case where base and target are equal.
    if (points == targetPoints) return 1;
    // From base 100 to target 200, 150 points give 0.5. The divisor is at least 1, so a target
    // that is not above the base cannot divide by zero.
    return static_cast<float>(points - basePoints) / static_cast<float>(std::max(1, targetPoints - basePoints));
}

ItemConfigs BannerRewardsOf(const Bridge::SeasonPassTier* tier, const Bridge::PlayerSeasonPassData& pass) {
    if (!tier || !tier->NormalRewards.Present()) return {};
    ItemConfigs items;
    for (const bool isPremium : {false, true}) {
        const Bridge::Reward& track = isPremium ? tier->PremiumRewards : tier->NormalRewards;
        if (!track.Present()) continue;
        // The mark is set for each track by itself, so a sum of both tracks is taken only when
        // both were claimed.
        for (const auto& item : track.Get())
            items.emplace_back(item)->IsTaken = pass.IsTaken(tier->No.Value, isPremium);
    }
    using enum RewardKind;
    ItemConfigs sums = SumRewards(items, {Xp, XpPercent, Gems, Energy, AttackPoints, Skins});
    // After the reversal skins lead and experience comes last, which matters where there are fewer
    // slots than sums.
    std::ranges::reverse(sums);
    return sums;
}

bool CountsPremium(const ItemConfig& sum, const Bridge::SeasonPassTier& tier) {
    if (!tier.PremiumRewards.Present()) return false;
    const auto isOfItsKind = [&](const auto& item) {
        // typeid on a reference to the item compares the actual classes and not the common base.
        const ItemConfig& reward = *item;
        return typeid(reward) == typeid(sum);
    };
    return std::ranges::any_of(tier.PremiumRewards.Get(), isOfItsKind);
}

}  // namespace Velmora
