/*
 * Checks how points, claimed bits and the end of the pass decide which season tiers can be
 * claimed, and which marks in the local data follow from a change of points. The fixture sets up
 * the seasons; Score or a fuller document then moves the player, and the tests read the answers of
 * PlayerSeasonPass or the values left in LocalData. The badge rests on both, the unclaimed tiers
 * and the stored marks.
 */
#include "game/runtime/rules/PlayerSeasonPass.h"

#include "tests/support/game/GameTest.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

// A missing tier becomes 0, which is what 0 means in the table below.
int No(const PlayerSeasonPass::Tier& tier) { return tier ? tier->No.Value : 0; }

// Season 2 has tiers at 50, 90, 150 and 300 points. The premium rewards at 90 and 150 hold energy.
class PlayerSeasonPassTest : public GameTest {
protected:
    PlayerSeasonPassTest() {
        Fill(R"({"ts": 1000, "season": {"no": 2}, "static_seasonpasses": [
            {"season_no": 1, "no": 9, "pts": 10, "premium": {"en": 5}},
            {"season_no": 2, "no": 1, "pts": 50, "normal": {"en": 5}},
            {"season_no": 2, "no": 2, "pts": 90, "premium": {"en": 5}},
            {"season_no": 2, "no": 3, "pts": 150, "premium": {"en": 5}},
            {"season_no": 2, "no": 4, "pts": 300, "premium": {"gems": 5}}]})");
    }

    PlayerSeasonPass& Pass() { return Gameplay().PlayerSeasonPass(); }
    void Score(int points, int player = 42) {
        Fill(fmt::format(R"({{"player": {{"id": {}, "spass": {{"pts": {}}}}}}})", player, points));
    }
};

TEST_F(PlayerSeasonPassTest, PremiumRewardsCountOnlyWhileThePassLasts) {
    EXPECT_FALSE(Pass().AnyTierCanBeClaimed());
    EXPECT_EQ(No(Pass().GetFirstToReach()), 1);

    using Tiers = std::array<int, 3>;  // first to claim, last to claim, last claimed
    // Bit n - 1 of the taken numbers stands for tier n, so 0b100 is tier 3. At 999 points, with
    // tier 1 taken as normal and tier 3 as premium, the first to claim is 2, or 1 with premium.
    // The tier to reach stays 4 even beyond 300 points, and the energy count includes claimed
    // tiers and needs no pass.
    const struct {
        int Points, TakenNormal, TakenPremium, PassEnd;
        Tiers Normal, WithPremium;
        int ToReach, WithEnergy;
    } cases[] = {
        {49, 0b001, 0b000, 1001, {0, 0, 0}, {0, 0, 0}, 1, 0},  {149, 0b000, 0b000, 0, {1, 2, 0}, {1, 2, 0}, 3, 1},
        {150, 0b001, 0b000, 0, {2, 3, 1}, {2, 3, 1}, 4, 2},    {150, 0b111, 0b001, 1001, {0, 0, 3}, {2, 3, 3}, 4, 2},
        {150, 0b111, 0b001, 1000, {0, 0, 3}, {0, 0, 3}, 4, 2}, {999, 0b001, 0b100, 1001, {2, 4, 1}, {1, 4, 3}, 4, 2},
    };
    for (const auto& c : cases) {
        const std::string document =
            fmt::format(R"({{"player": {{"spass": {{"pts": {}, "tkn_n": {}, "tkn_p": {}, "ex": {}}}}}}})", c.Points,
                        c.TakenNormal, c.TakenPremium, c.PassEnd);
        SCOPED_TRACE(document);
        Fill(document);
        Data().ServerTimestamp.Set(1000);
        for (const bool premium : {false, true})
            EXPECT_EQ((Tiers{No(Pass().GetFirstToClaim(premium)), No(Pass().GetLastToClaim(premium)),
                             No(Pass().GetLastClaimed(premium))}),
                      premium ? c.WithPremium : c.Normal);
        EXPECT_EQ(Pass().AnyTierCanBeClaimed(), c.WithPremium[0] != 0);
        EXPECT_EQ(No(Pass().GetFirstToReach()), c.ToReach);
        EXPECT_EQ(Pass().GetReachedPremiumTiersWithEnergyCount(), c.WithEnergy);
    }
    EXPECT_FALSE(Pass().CanBeClaimed(nullptr, true) || Pass().IsClaimed(nullptr, true));
}

TEST_F(PlayerSeasonPassTest, AChangeOfThePlayersOwnPointsSetsTheMarks) {
    // The span includes both ends: 90 to 100 contains the energy tier at 90 and 91 to 150 the one
    // at 150, while the tier at 300 holds gems. Fewer points than before mean a new season. Points
    // that arrive with player 7 are no change.
    const struct {
        int From, To, Player;
        bool Changed, Energy, NewSeason;
    } cases[] = {
        {91, 150, 42, true, true, false},   {90, 100, 42, true, true, false},  {91, 149, 42, true, false, false},
        {151, 300, 42, true, false, false}, {900, 20, 42, true, false, true},  {90, 90, 42, false, false, false},
        {0, 200, 7, false, false, false},   {900, 20, 7, false, false, false},
    };
    LocalDataManager& stored = LocalData();
    for (const auto& c : cases) {
        SCOPED_TRACE(fmt::format("{} to {} of player {}", c.From, c.To, c.Player));
        // The starting points go first, because that update may itself set the marks; known values
        // are then written over them.
        Score(c.From);
        stored.SeasonPointsChangedTs.Set(0);
        stored.SeasonPassLastReachedMilestoneNo.Set(3);
        stored.SeasonPassNoEnergyPopupCooldownTs.Set(5000);
        stored.SeasonPassNoEnergyForceChance.Set(0);

        Score(c.To, c.Player);
        EXPECT_NEAR(stored.SeasonPointsChangedTs.Get(), c.Changed ? 1000 : 0, 10);
        EXPECT_EQ(stored.SeasonPassLastReachedMilestoneNo.Get(), c.NewSeason ? 0 : 3);
        EXPECT_EQ(stored.SeasonPassNoEnergyPopupCooldownTs.Get(), c.Energy ? 0 : 5000);
        EXPECT_EQ(stored.SeasonPassNoEnergyForceChance.Get(), c.Energy ? 100 : 0);
    }
}

TEST_F(PlayerSeasonPassTest, TheBadgeNeedsNewPointsAndARewardThatWasNotShown) {
    Score(60);
    EXPECT_FALSE(Pass().ShouldShowBadge());  // the first update is no change
    Score(100);
    EXPECT_TRUE(Pass().ShouldShowBadge());

    // Tier 2 now counts as shown, so it takes tier 3 at 150 points to raise the badge again.
    LocalData().SeasonPassLastReachedMilestoneNo.Set(2);
    EXPECT_FALSE(Pass().ShouldShowBadge());
    Score(150);
    EXPECT_TRUE(Pass().ShouldShowBadge());

    LocalData().SeasonPassPanelSeenTs.Set(LocalData().SeasonPointsChangedTs.Get());
    EXPECT_FALSE(Pass().ShouldShowBadge());

    // The panel time is reset so that it cannot be what hides the badge. Then 7 is 0b111: the
    // normal rewards of tiers 1 to 3 are taken.
    LocalData().SeasonPassPanelSeenTs.Set(0);
    Fill(R"({"player": {"spass": {"tkn_n": 7, "ex": 9000}}})");
    EXPECT_FALSE(Pass().ShouldShowBadge());  // only premium rewards wait
}

}  // namespace

}  // namespace Velmora
