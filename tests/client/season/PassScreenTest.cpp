// The season pass, its purchase and the ranking of players, in the real scene against the local world.
#include "client/battle/line/BattlePanel.h"
#include "client/season/pass/SeasonPassBuyPanel.h"
#include "client/season/pass/SeasonPassPanel.h"
#include "engine/text/Label.h"
#include "framework/ui/scroll/ScrollRectEx.h"
#include "game/model/battle/RollSlotType.h"
#include "tests/support/client/PlayerScreensTest.h"

namespace Velmora {
namespace {

using namespace testing;

struct PassScreenTest : PlayerScreensTest {
    void Earn(int points) {  // one for each energy
        // Points are earned by spending energy, so the exact amount is granted first and then
        // spent in a single roll. The forced move keeps chance out of the result.
        Gameplay().ServerActions.ExecuteServerCommand(fmt::format("energy {}", points));
        Rest();
        // A failed ASSERT leaves only this helper, not the test that called it.
        ASSERT_TRUE(Gameplay().BattleActions.BattleRollDices(
            {.BattleId = 103, .Line = 9, .Multiplier = points, .ForcedMove = RollSlotType::Shield}));
        Rest();
    }
    // Child 0 is the lead, so a tier's number is also its index. The row is looked up at each
    // call, because new data can replace the rows.
    SceneObject& Tier(int no) { return *Find("TierRows")->Children().at(no); }  // behind the bar's lead
    // The row has to be scrolled into view before its button can be tapped.
    void Claim(int no, std::string_view track) {
        ScrollTo(Tier(no));
        Tap(*Tier(no).Find(track));
        Rest();
    }
    bool Waits(int no, std::string_view track) { return Tier(no).Find(track)->Find("Ready")->IsActive(); }
    std::string WordsOfWaiting(int no, std::string_view track) {
        return Tier(no).Find(track)->Find("Claim")->GetBelow<Label>()->Text();
    }
    ScrollRect& View(std::string_view list) { return *Find(list)->Get<ScrollRectEx>(); }
    // The expected words depend on the product under test, and a no-break space parts the
    // thousands in the points.
    std::string SpecialMount(std::string_view quality, std::string_view points) {
        return fmt::format("{} {}\nwith premium, at {} points", quality, _product == "velmora" ? "mount" : "ride",
                           points);
    }
};
// Every TEST_P below runs once for each product.
IN_BOTH_PRODUCTS(PassScreenTest);

TEST_P(PassScreenTest, ReachesClaimsBuysAndClaimsThePremiumTrack) {
    Earn(100);
    ASSERT_EQ(Data().Player.SeasonPassData.Points.Value, 100);
    Open(PanelType::SeasonPassPanel);
    EXPECT_EQ(LocalData().SeasonPassLastReachedMilestoneNo.Get(), 3);
    EXPECT_EQ(TextOf("SpecialText"), SpecialMount("Uncommon", "1\u00a0900"));
    EXPECT_TRUE(Waits(3, "Free") && !Waits(4, "Free"));

    const auto energy = Data().Player.Energy.Value;
    // Tier 4 is not reached yet and sends nothing. The second tap on tier 2 finds its reward
    // taken. Tier 1 holds attack points and asks first, so a single request is expected after four
    // claims.
    Claim(4, "Free");
    Claim(2, "Free");
    Claim(2, "Free");
    Claim(1, "Free");
    EXPECT_THAT(Requests("collectseasonpass"), ElementsAre(EndsWith(R"({"no_normal":2,"no_premium":0})")));
    EXPECT_GE(Data().Player.Energy.Value, energy + 30);
    Fill(R"({"player": {"gems": 77}})");  // the rows are made anew behind the question
    // The answer must still reach tier 1, although the row that asked has been replaced meanwhile.
    Do("UseAttackPoints/Use");
    EXPECT_THAT(Requests("collectseasonpass"), ElementsAre(HasSubstr(R"("no_normal":1)")));
    EXPECT_FALSE(Waits(1, "Free"));
    EXPECT_EQ(WordsOfWaiting(2, "Premium"), "Get premium");
    Pictures("pass");

    // Without the premium pass a tap on its track opens the purchase and claims nothing.
    Claim(2, "Premium");
    Pictures("passbuy");
    Do("SeasonPassBuyPanel/Help");
    Pictures("passbuy-hint");
    Do("SeasonPassBuyPanel/CloseButton");
    EXPECT_THAT(Requests("bipopupclick"), ElementsAre(AllOf(HasSubstr("Close"), HasSubstr("31"))));
    Do("BuyPass");
    // The hint was open when the panel closed and must not return with it.
    EXPECT_FALSE(IsShown("HintCard"));
    Do("SeasonPassBuyPanel/Buy");
    // Cancelling the payment leaves the purchase panel open, so Buy can be pressed again right
    // away.
    Do("PaymentDialog/Cancel");
    EXPECT_THAT(Requests("bipopupclick"), ElementsAre(HasSubstr("Buy")));
    Do("SeasonPassBuyPanel/Buy");
    Do("PaymentDialog/Pay");
    ASSERT_TRUE(StepUntilShown("SeasonPassPanel/Unlocked"));
    Rest();
    EXPECT_FALSE(IsShown("SeasonPassBuyPanel") || IsShown("Tier/Lock"));
    EXPECT_THAT(Requests("bipopupclick"), ElementsAre(HasSubstr("Buy")));
    // A bought pass lasts until the season ends, not for a span of its own.
    EXPECT_EQ(Data().Player.SeasonPassData.ExpireTs.Value, Data().Season.EndTimestamp.Value);
    EXPECT_EQ(WordsOfWaiting(2, "Premium"), "Collect");
    Claim(2, "Premium");
    // Counted from before the free claim: its 30 and 150 from the premium track. At least, because
    // energy may also renew with time.
    EXPECT_GE(Data().Player.Energy.Value, energy + 180);

    // A tap on the special reward leads on to the next one, whose mount and points the text then
    // shows.
    Do("Special");
    EXPECT_EQ(TextOf("SpecialText"), SpecialMount("Rare", "13\u00a0100"));
    // New points rebuild the rows, and the list must stay where the player had scrolled it.
    const float position = View("Tiers").NormalizedPosition().Y;
    Earn(1400);
    EXPECT_EQ(View("Tiers").NormalizedPosition().Y, position);
    EXPECT_GT(Tier(6).Find("Fill")->LocalRect().Size().Y, 0);
    Pictures("pass-premium");
    // Past the last special reward there is nothing more to point at, so the button goes.
    Do("Special");
    EXPECT_FALSE(IsShown("Special"));
    Pictures("pass-end");
}

TEST_P(PassScreenTest, RefusesAttackPointsWithoutABattleAndSellsNothingWithoutAnOffer) {
    Open(PanelType::SeasonPassPanel);
    // Takes away all the battles and the offer while the panel is open, so it has to cope with
    // data that changes under it.
    Fill(R"({"battle_log": {"101": {"del": 1}, "103": {"del": 1}, "105": {"del": 1}}, "offers": {"950": {"del": 1}}})");
    Claim(1, "Free");
    EXPECT_THAT(Alert(), HasSubstr("must be in a battle"));
    EXPECT_THAT(Requests("collectseasonpass"), IsEmpty());
    EXPECT_TRUE(Waits(1, "Free"));

    int closings = 0;
    Fill(R"({"player": {"spass": {"pts": 100}}})");
    Open(PanelType::SeasonPassBuyEnergyPanel, SeasonPassBuyPanel::Config{.OnClose = Late([&] { ++closings; })});
    EXPECT_EQ(TextOf("EnergySum/Amount"), "+150");
    Do("SeasonPassBuyEnergyPanel/Buy");
    // Without an offer the button only shows that it waits, and no payment starts.
    EXPECT_TRUE(IsShown("Buy/Waiting") && !IsShown("PaymentDialog/Pay"));
    Pictures("passbuy-energy");
    // The panel is kept before the button closes it, so that a second close can follow. The
    // callback must run once for both, as the count below shows.
    const auto screen = PanelsManager::GetShowedPanel(PanelType::SeasonPassBuyEnergyPanel);
    Do("SeasonPassBuyEnergyPanel/CloseButton");
    if (screen) screen->Close();  // as its countdown does at the season's end
    Settle();
    EXPECT_EQ(closings, 1);
    EXPECT_THAT(Requests("bipopupclick"), ElementsAre(AllOf(HasSubstr("Close"), HasSubstr("68"))));
}

TEST_P(PassScreenTest, LockedAttackPointsAndARollWithoutEnergyLeadToThePurchase) {
    // Just enough points for the first premium energy, so that the battle screen has a locked
    // reward to show.
    Earn(20);  // as far as the first premium energy
    Open(PanelType::Battle, BattlePanel::Config{.BattleId = 101, .Line = 9});
    TapWhenShown("AttackPoints/Open");
    Rest();
    // The lock only marks the reward. The tap goes to the object that holds it.
    Tap(*Find("AttackPoints/SeasonPass/Lock")->Parent());
    Rest();
    Do("SeasonPassBuyPanel/CloseButton");
    EXPECT_THAT(Requests("collectseasonpass"), IsEmpty());

    // A roll with no energy left offers the pass before anything else. The steps are shared by
    // both halves of the test.
    const auto rollWithoutEnergy = [this] {
        Gameplay().ServerActions.ExecuteServerCommand("energy 0");
        Rest();
        Tap("RollArea/Roll");
        ASSERT_TRUE(StepUntilShown("SeasonPassBuyEnergyPanel"));
        Rest();
    };
    rollWithoutEnergy();
    Do("SeasonPassBuyEnergyPanel/CloseButton");
    // Turning the pass down leads on to the ordinary energy offer.
    ASSERT_TRUE(StepUntilShown("EnergyBattleOffer"));
    PanelsManager::GetShowedPanel(PanelType::EnergyBattleOffer)->Close();

    // The popup sets itself a time before which it stays away. Without clearing it the second roll
    // would not bring the pass up again.
    LocalData().SeasonPassNoEnergyPopupCooldownTs.Set(0);
    rollWithoutEnergy();
    Do("SeasonPassBuyEnergyPanel/Buy");
    Do("PaymentDialog/Pay");
    EXPECT_TRUE(StepUntilShown("SeasonPassPanel/Unlocked"));
    // Whoever bought the pass is not shown the other offer as well.
    EXPECT_FALSE(IsShown("EnergyBattleOffer"));
}

TEST_P(PassScreenTest, RanksThePlayersAndShowsWhatPlaceOneWinsOnce) {
    // Places count from one, the rows from zero.
    const auto row = [this](int place) -> SceneObject& { return *Find("PlayerRows")->Children().at(place - 1); };
    const auto isOpen = [&](int place) { return row(place).Find("Bubble")->IsActive(); };
    PanelsManager::Show(PanelType::SeasonPassPanel, SeasonPassPanel::RankingTab);
    Rest();
    EXPECT_EQ(Find("PlayerRows")->Children().size(), 50u);
    // At the first visit the winner's rewards are open by themselves, so that players learn where
    // to find them.
    EXPECT_TRUE(isOpen(1) && IsShown("NoPoints") && !IsShown("ToRanking/Dot"));
    Pictures("players");
    // Sends a new ranking, which refills the rows. What the player opened or closed must survive
    // it.
    const auto pushRanking = [this] { Fill(R"({"players_season_ranking": [101, 102, 103, 104]})"); };
    Tap(*row(1).Find("ShowRewards"));
    pushRanking();
    EXPECT_FALSE(isOpen(1));
    Tap(*row(1).Find("ShowRewards"));
    // Only one bubble is open at a time, so opening the third closes the first.
    Tap(*row(3).Find("ShowRewards"));
    pushRanking();
    EXPECT_TRUE(isOpen(3) && !isOpen(1));

    Do("ToTiers");
    Do("ToRanking");
    Open(PanelType::Gifts);
    Do("Gifts/CloseButton");
    EXPECT_TRUE(IsShown("PlayerRows")) << "it comes back at its tab";

    Do("SeasonPassPanel/Back");
    // With the rewards marked as unseen, points earned bring the dot to the tab. Marked as seen,
    // the ranking opens without any bubble.
    LocalData().SeenSeasonPlayerRankingRewards.Set(false);
    Earn(60);
    Open(PanelType::SeasonPassPanel);
    EXPECT_TRUE(IsShown("ToRanking/Dot"));
    LocalData().SeenSeasonPlayerRankingRewards.Set(true);
    Do("ToRanking");
    EXPECT_FALSE(isOpen(1) || IsShown("NoPoints") || IsShown("Blocked"));
    // The list scrolls to the player's own row and centres it, within two units.
    EXPECT_NEAR(Find("PlayerRows/IsMine/Outline")->WorldPosition().Y, Find("Ranking/Players")->WorldPosition().Y, 2);
    Pictures("players-own");

    // The ranking now names a player whom the client has no data for, and the row must still be
    // shown.
    Fill(R"({"players_season_ranking": [7777], "player": {"spass": {"ptsrank": 100}}})");
    EXPECT_TRUE(IsShown("PlayerRow/Stranger") && IsShown("Blocked"));
    EXPECT_EQ(TextOf("PlayerRow/Name"), "");
    EXPECT_THAT(Problems(), Each("cannot download avatar"));  // the one that the server lacks
}

TEST_P(PassScreenTest, SumsWhatWasLeftOfThePassInOnePopup) {
    Open(PanelType::SeasonPassPanel);
    // The gift runs out ten minutes from now, so it is still valid when the popup collects it.
    const auto gift = [](int gems, int skin) {
        return fmt::format(R"({{"layout": 12, "ts": 1, "expts": {}, "type": 11, "cnt": {}, "skin1": {}}})",
                           GameServices::GetCurrentTimestamp() + 600, gems, skin);
    };
    // The gems of both gifts are summed, 50 and 70 to 120. A skin of 0 is none, so two rewards
    // remain: the gems and one skin.
    Fill(fmt::format(R"({{"gifts": {{"71": {}, "72": {}}}}})", gift(50, 602), gift(70, 0)));
    Answer("logged/player/collectgift");
    Do("BottomMenu/Home");
    ASSERT_TRUE(StepUntilShown("SeasonRewardsPopup"));
    Pictures("pass-left");
    EXPECT_EQ(Find("SeasonRewardsPopup/Rewards")->Children().size(), 2u);
    EXPECT_EQ(TextOf("SeasonRewardsPopup/Gem/Number"), "+120");
    Do("SeasonRewardsPopup/Claim");
    // One tap claims both, but the server hears of each gift by itself.
    EXPECT_THAT(Requests("collectgift"), SizeIs(2));
    EXPECT_FALSE(IsShown("SeasonRewardsPopup"));
}

}  // namespace
}  // namespace Velmora
