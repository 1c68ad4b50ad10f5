#include "client/battle/roll/RollRules.h"

#include "client/battle/roll/CritAttackPanel.h"
#include "client/battle/roll/EnergyOfferRules.h"
#include "client/battle/roll/RollMultiplier.h"
#include "game/runtime/rules/Offer.h"
#include "tests/support/game/GameTest.h"

namespace Velmora {
namespace {

using enum RollSlotType;

TEST(RollRulesTest, TheFirstTwoSymbolsDecideWhetherAWinIsInReach) {
    EXPECT_EQ(FinishOf(Attack, Attack, Attack), RollFinish::Win);
    EXPECT_EQ(FinishOf(Crit, Crit, Gift), RollFinish::AlmostWin);
    EXPECT_EQ(FinishOf(Energy, Xp, Energy), RollFinish::Plain);
    EXPECT_EQ(FinishOf(Energy, Xp, Xp), RollFinish::Plain);
}

TEST(RollRulesTest, TheMultiplierStepsAsFarAsTheEnergyOrAutoModeAllows) {
    const struct {
        int Index;
        std::optional<int> Forced;
        int Energy, Required, Expected;
    } cases[] = {{0, {}, 30, 10, 1}, {1, {}, 30, 50, 0}, {1, {}, 50, 50, 2}, {2, {}, 60, 1, 0},
                 {0, 2, 5, 10, 1},   {1, 2, 5, 50, 2},   {2, 2, 5, 1, 0},    {1, 1, 5, 50, 0}};
    for (const auto& c : cases)
        EXPECT_EQ(NextMultiplierIndex(c.Index, c.Forced, c.Energy, c.Required, 3), c.Expected) << &c - cases;
}

TEST(RollRulesTest, TheChosenShieldShowsTheVerdictAndTheOthersWhatIsLeft) {
    EXPECT_EQ(WholeShields(3, 1, true, 2), (std::vector{true, true, true}));
    EXPECT_EQ(WholeShields(3, 0, true, 1), (std::vector{true, true, false}));
    EXPECT_EQ(WholeShields(3, 2, true, 0), (std::vector{false, false, true}));
    EXPECT_EQ(WholeShields(3, 1, false, 0), (std::vector{false, false, false}));
}

class EnergyOfferRulesTest : public GameTest {
protected:
    static constexpr std::int64_t Now = 1'000;

    void Settings(const std::string& members) { Fill(R"({"static_gamesettings": {)" + members + "}}"); }
    bool AsksForRating(std::optional<std::int64_t> battleId = 5) {
        return ShouldShowRateUsPopup(Data(), LocalData(), battleId, Now);
    }
    int PassesIn200(int reachedTiers, std::int64_t now = Now) {
        auto product = std::make_shared<Bridge::StaticShopProduct>();
        product->IsPromo.Set(true);
        product->GemsPrice.Set(50);
        int shown = 0;
        for (int i = 0; i < 200; ++i)
            shown += ShouldShowSeasonPassPopup(Data(), LocalData(), {.Product = product}, reachedTiers, now);
        return shown;
    }
};

TEST_F(EnergyOfferRulesTest, EachTestCanKeepTheRatingAway) {
    LogIn();
    Settings(R"("rate_us_popup_enabled": true, "rate_us_required_level": 3, "rate_us_max_repeats": 2)");
    Fill(R"({"player": {"lvl": 2}})");
    EXPECT_FALSE(AsksForRating());
    Fill(R"({"player": {"lvl": 3}})");
    EXPECT_TRUE(AsksForRating());
    EXPECT_FALSE(AsksForRating(std::nullopt));

    LocalData().NextRateUsPopupTs.Set(Now + 1);
    EXPECT_FALSE(AsksForRating());
    LocalData().NextRateUsPopupTs.Set(Now);
    LocalData().RateUsPopupShownCount.Set(3);
    EXPECT_FALSE(AsksForRating());
    LocalData().RateUsPopupShownCount.Set(2);
    EXPECT_TRUE(AsksForRating());

    Data().Player.GameWasRated.Set(true);
    EXPECT_FALSE(AsksForRating());
    Data().Player.GameWasRated.Set(false);
    Settings(R"("rate_us_max_repeats": 2)");
    EXPECT_FALSE(AsksForRating()) << "a switch that is left out is off";
}

TEST_F(EnergyOfferRulesTest, TheSeasonPassIsDrawnByTheServersChances) {
    LogIn();
    Data().Player.Gems.Set(50);
    EXPECT_EQ(PassesIn200(1), 0) << "no chances";

    const std::string isOn = R"("season_pass_no_energy_panel_v2": true, )";
    Settings(isOn + R"("season_pass_no_energy_chances": "[0,10,90]", "season_pass_no_energy_cd_hours": 2)");
    EXPECT_EQ(PassesIn200(0), 0);
    EXPECT_NEAR(PassesIn200(1), 40, 18) << "the draws below 20 of 100";
    EXPECT_EQ(PassesIn200(7), 200) << "the last chance";
    Data().Player.Gems.Set(49);
    EXPECT_EQ(PassesIn200(7), 0) << "the chance for few gems";
    LocalData().SeasonPassNoEnergyForceChance.Set(100);
    EXPECT_EQ(PassesIn200(1), 200);
    EXPECT_EQ(PassesIn200(0), 0);

    Data().Player.Gems.Set(50);
    NoteSeasonPassPopupShown(Data(), LocalData(), Now);
    EXPECT_EQ(LocalData().SeasonPassNoEnergyForceChance.Get(), 0);
    EXPECT_EQ(PassesIn200(7, Now + 119), 0);
    EXPECT_EQ(PassesIn200(7, Now + 120), 200);
    Data().Player.SeasonPassData.ExpireTs.Set(Now + 200);
    EXPECT_EQ(PassesIn200(7, Now + 120), 0) << "the player has the pass";

    Data().Player.SeasonPassData.ExpireTs.Set(0);
    Settings(isOn + R"("season_pass_no_energy_chances": "[-50,10]")");
    EXPECT_EQ(PassesIn200(1, Now + 120), 0) << "the draw is 0, and 50 are added to it on the way";
    Settings(R"("season_pass_no_energy_chances": "[10]")");
    EXPECT_EQ(PassesIn200(0, Now + 120), 0) << "a switch that is left out is off";
}

}  // namespace
}  // namespace Velmora
