/*
 * Checks the season, social and shop actions of a logged-in player: the request each sends, the
 * verdict its caller hears, and the checks that stop a request early. Further tests follow actions
 * that take several steps, such as marks that are set at once and taken back, account links that
 * need a confirmation, and deep links that are gathered and sent together. Sent() settles first,
 * so a test that looks at _verdicts or at the data before calling it sees the state before the
 * answer.
 */
#include "framework/net/connection/ConnectionEvents.h"
#include "framework/ui/ITutorialState.h"
#include "game/model/DeepLinks.h"
#include "tests/support/game/GameTest.h"

namespace Velmora {
namespace {

using testing::ElementsAre;
using testing::EndsWith;
using testing::IsEmpty;

constexpr std::string_view Refusal = R"({"ysmg": "no"})";

struct SeasonSocialShopActionsTest : GameTest {
    SeasonSocialShopActionsTest() { LogIn(); }

    // Settling also delivers the answers, so verdicts and data changes are in place once this
    // returns.
    std::vector<std::string> Sent() {
        Settle();
        return TakeRequests();
    }
    std::vector<bool> TakeVerdicts() { return std::exchange(_verdicts, {}); }
    Callback<> Called() {  // noted as a true verdict
        return Late([this] { _verdicts.push_back(true); });
    }

    // These references are bound before the constructor body logs in, so they hold only while the
    // login keeps the same action objects.
    SeasonActions& _season = Gameplay().SeasonActions;
    SocialActions& _social = Gameplay().SocialActions;
    ShopActions& _shop = Gameplay().ShopActions;
    bool _blocked = false;
};

TEST_F(SeasonSocialShopActionsTest, EachSendsItsRequestAndPassesTheVerdictOn) {
    struct Style {
        std::vector<bool> AfterSuccess, AfterFailure;
    };
    // flag passes on the result, always calls back with no regard to it, and none stands for
    // actions that are given no callback.
    const Style flag{{true}, {false}}, always{{true}, {true}}, none;
    const struct {
        std::function<void()> Call;
        std::string Task, Parameters;
        Style Hears;
        bool Blocks = false;
        std::string AfterSuccess{};  // another request
    } cases[] = {
        {[&] { _season.GetPlayersSeasonRanking(); }, "logged/player/getindividualseasonranking", "{}", none},
        {[&] { _social.SendFacebookFriends({"a"}); }, "logged/player/fbfriends", R"({"facebookid_csv":"a"})", none},
        {[&] { _social.LoginByPlatformId("", "", "", "g", Verdict()); }, "unlogged/loginbyplatformid",
         R"({"google_id":"g"})", flag},
        {[&] { _social.SetPlatformId("", "", "a", "", Verdict()); }, "logged/player/setplatformid",
         R"({"apple_id":"a"})", flag},
        {[&] { _social.SendFriendCode("AB1", Verdict()); }, "logged/player/userfriendcode", R"({"code":"AB1"})", flag},
        {[&] { _social.ClaimFacebookFriendsReward(2, Verdict()); }, "logged/player/collectfacebookfriendsreward",
         R"({"no":2})", flag},
        {[&] { _shop.DownloadOffers(Called()); }, "logged/offer/getoffers", "{}", always},
        {[&] { _shop.FakeBuyOffer(7, Verdict()); }, "logged/player/console", R"({"param":"buyoffer 7"})", flag},
        {[&] { _shop.VerifyPurchase("x.y.gems", "t-1", "paper", "ink", Verdict()); }, "logged/offer/verify",
         R"({"product_id":"x.y.gems","trans_id":"t-1","receipt":"paper","signature":"ink"})", flag},
        {[&] { _shop.AddPendingTransaction("gems", 4000000000, Verdict()); }, "logged/offer/addpending",
         R"({"product_id":"gems","sub_id":4000000000})", flag, true},
        {[&] { _shop.BuyShopProduct(5, Verdict()); }, "logged/player/shopbuy", R"({"shop_id":5})", flag, true},
        {[&] { _shop.BuyFreeOffer(1, Verdict()); }, "logged/offer/freeverify", R"({"offer_id":1})", flag, true},
        {[&] { _shop.OpenChest(8, 10, false); }, "logged/player/openchest", R"({"chest_id":8,"ntimes":10,"for_key":0})",
         none, false, "logged/player/void {}"},
    };
    Listen<MessageEventData>([this](const MessageEventData& event) { _blocked |= event.Block; });

    for (const auto& c : cases) {
        for (const bool success : {true, false}) {
            SCOPED_TRACE(c.Task + (success ? ", accepted" : ", refused"));
            Answer(c.Task, success ? "{}" : Refusal);
            c.Call();
            // Nothing may be heard before the answer, so a callback run from within the call
            // itself would fail here.
            EXPECT_THAT(_verdicts, IsEmpty());
            std::vector<std::string> expected = {c.Task + " " + c.Parameters};
            // Only the OpenChest row has a second request, and it comes after a success. A refused
            // chest sends nothing more.
            if (success && !c.AfterSuccess.empty()) expected.push_back(c.AfterSuccess);
            EXPECT_EQ(Sent(), expected);
            EXPECT_EQ(TakeVerdicts(), success ? c.Hears.AfterSuccess : c.Hears.AfterFailure);
            EXPECT_EQ(std::exchange(_blocked, false), c.Blocks);
        }
    }
}

TEST_F(SeasonSocialShopActionsTest, AFailedCheckSendsNothing) {
    // Failed checks are not all reported. A platform login or link without an id, even with a
    // token, and product 0 give false, while an empty pending transaction and offer 0 never call
    // back.
    const struct {
        std::function<void()> Call;
        std::vector<bool> Hears;
        std::vector<std::string> Warnings;
    } cases[] = {
        {[&] { _social.LoginByPlatformId("", "token", "", "", Verdict()); }, {false}, {}},
        {[&] { _social.SetPlatformId("", "token", "", "", Verdict()); }, {false}, {}},
        {[&] { _social.SendDeepLinks(); }, {}, {}},
        {[&] { _shop.AddPendingTransaction("", 1, Verdict()); },
         {},
         {"[GAME] [ACTIONS] null pending transaction to add"}},
        {[&] { _shop.BuyShopProduct(0, Verdict()); }, {false}, {"[GAME] [ACTIONS] cannot buy shop product with id 0"}},
        {[&] { _shop.BuyFreeOffer(0, Verdict()); }, {}, {}},
    };
    for (const auto& c : cases) {
        // c refers to the row in the array itself, so the subtraction gives its index for the
        // failure message.
        SCOPED_TRACE(&c - cases);
        c.Call();
        EXPECT_THAT(Sent(), IsEmpty());
        EXPECT_EQ(TakeVerdicts(), c.Hears);
        EXPECT_EQ(Problems(), c.Warnings);
    }
}

TEST_F(SeasonSocialShopActionsTest, TheLeagueIsAskedForUnlessThePlayerIsKnownToHaveNoGuild) {
    const std::vector<std::string> all = {"logged/battle/getleagueranking", "logged/battle/getleague",
                                          "logged/battle/getleaguestats"};
    const auto ask = [&] {
        _season.GetLeague();
        _season.GetLeagueStats();
        Settle();
        return TakeTasks();
    };
    // An absent guild id means not known yet, so the league is asked for. Only a known 0 holds the
    // three requests back, and 12 lets them through again.
    ASSERT_FALSE(Data().Player.GuildId.Present());
    EXPECT_EQ(ask(), all);
    Fill(R"({"player": {"guild": 0}})");
    EXPECT_THAT(ask(), IsEmpty());
    Fill(R"({"player": {"guild": 12}})");
    EXPECT_EQ(ask(), all);
}

TEST_F(SeasonSocialShopActionsTest, AClaimedTierIsTakenAtOnceAndARefusalGivesItBack) {
    const std::string task = "logged/player/collectseasonpass",
                      truth = R"({"player": {"spass": {"tkn_n": 1, "tkn_p": 1}}})";
    // Refers to the live data, so it shows both the early mark and the values that replace it
    // after a refusal.
    const Bridge::PlayerSeasonPassData& pass = Data().Player.SeasonPassData;
    Answer(task);
    // This answer undoes refused claims: the void request that follows a refusal brings back the
    // server's own numbers.
    Answer("logged/player/void", truth);
    // With no pass in the data there is nothing to mark, yet the request is still sent and the
    // callback still runs.
    _season.ClaimSeasonPassRewards(1, 1, Called());
    EXPECT_FALSE(pass.TakenNormal.Present()) << "no pass is made up";
    EXPECT_THAT(Sent(), ElementsAre(task + R"( {"no_normal":1,"no_premium":1})"));
    EXPECT_THAT(TakeVerdicts(), ElementsAre(true));

    Fill(truth);
    Answer(task, Refusal);
    // Tier n is bit n-1 and 0 claims nothing. Tier 3 adds 0b100 to the normal 0b1 and gives 0b101,
    // while the premium side stays at 0b1.
    _season.ClaimSeasonPassRewards(3, 0, Called());
    EXPECT_EQ(pass.TakenNormal.Value, 0b101);
    EXPECT_EQ(pass.TakenPremium.Value, 0b1);
    // Tier 2 adds 0b10 on the premium side, giving 0b11. This claim is made before the first one
    // has been answered.
    _season.ClaimSeasonPassRewards(0, 2);
    EXPECT_EQ(pass.TakenPremium.Value, 0b11);
    // Both claims are refused here and both sides return to 0b1. Called() stays silent, as it runs
    // only after an accepted claim.
    Settle();
    EXPECT_EQ(pass.TakenNormal.Value, 0b1);
    EXPECT_EQ(pass.TakenPremium.Value, 0b1);
    EXPECT_THAT(_verdicts, IsEmpty());
}

TEST_F(SeasonSocialShopActionsTest, AnotherPlayersAccountIsMovedOnlyWhenConfirmed) {
    const std::string task = "logged/player/setplatformid";
    Callback<bool> decide;
    // Sends an unconfirmed link that the server answers with need-confirm, then checks that this
    // mark was cleared.
    const auto link = [&](Callback<Callback<bool>> needConfirm) {
        Answer(task, R"({"set_platform_id": "need-confirm"})");
        _social.SetPlatformId("f", "", "a", "", Verdict(), needConfirm);
        EXPECT_THAT(Sent(), ElementsAre(task + R"( {"facebook_id":"f","apple_id":"a"})"));
        EXPECT_FALSE(Data().SetPlatformId.NeedConfirm()) << "or the next link would ask too";
    };
    // Keeps the decision instead of giving it, so the test can look at the state while the
    // question is still open.
    const Callback<Callback<bool>> ask = Late([&](Callback<bool> answer) { decide = answer; });

    for (const bool success : {true, false}) {
        link(ask);
        EXPECT_THAT(_verdicts, IsEmpty());
        Answer(task, success ? "{}" : Refusal);
        // Agreeing repeats the request with the same ids and confirm set. The caller's one verdict
        // is the result of this second request.
        decide(true);
        EXPECT_THAT(Sent(), ElementsAre(task + R"( {"facebook_id":"f","apple_id":"a","confirm":1})"));
        EXPECT_THAT(TakeVerdicts(), ElementsAre(success));
    }

    link(ask);
    // Declining sends nothing and counts as a failure for the caller.
    decide(false);
    EXPECT_THAT(Sent(), IsEmpty());
    EXPECT_THAT(TakeVerdicts(), ElementsAre(false));

    // Without a way to ask, the link fails at once and the account is not moved.
    link(nullptr);
    EXPECT_THAT(TakeVerdicts(), ElementsAre(false));
}

TEST_F(SeasonSocialShopActionsTest, DeepLinksAreSentTogetherAndOnceAlsoWhenRefused) {
    struct NoTutorial : Owner, ITutorialState {
        bool IsAnyTutorialActive() const override { return false; }
        std::optional<TutorialProgress> Progress() const override { return std::nullopt; }
    } tutorial;
    Core().AddService<ITutorialState>(&tutorial);
    DeepLinks& links = *Core().GetService<DeepLinks>();
    Answer("logged/player/usedeeplink", Refusal);
    links.Add("test", "one");
    links.Add("test", "two");
    // Links added before this are only gathered. The login sends them in one request, joined by a
    // semicolon.
    links.SetLoggedIn(true);
    EXPECT_EQ(links.LinksCount(), 2) << "a lost request must not lose them";
    EXPECT_THAT(Sent(), ElementsAre(R"(logged/player/usedeeplink {"code":"one;two"})"));

    // A link that was sent stays known even though the server refused it, so adding it again sends
    // nothing.
    links.Add("test", "one");
    EXPECT_THAT(Sent(), IsEmpty());

    // The first link leaves at once. The other two arrive while that request is under way, so they
    // wait and share the next one.
    for (const char* link : {"three", "four", "five"}) links.Add("test", link);
    EXPECT_THAT(Sent(), ElementsAre(EndsWith(R"({"code":"three"})"), EndsWith(R"({"code":"four;five"})")));

    Client().RecreateClient("so that the request only waits");
    links.Add("test", "six");
    // The request for six is lost here without an answer, so the link is still held and
    // SendDeepLinks sends it again. Links that were answered are not repeated.
    Client().RecreateClient("and is dropped");
    links.SendDeepLinks();
    EXPECT_THAT(Sent(), ElementsAre(EndsWith(R"({"code":"six"})")));
}

}  // namespace
}  // namespace Velmora
