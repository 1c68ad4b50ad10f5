/*
 * Drives the player actions against prepared server answers and checks which requests go out, in
 * which order listeners and callbacks hear of them, and what a refusal leaves behind. The fixture
 * notes game states, the login event and the finish callback in one list, so a single comparison
 * covers both what happened and in what order. The creation and login tests begin without a
 * session, while the tests of single actions log in first and empty the recorded requests and
 * verdicts after each call.
 */
#include "framework/core/DevTools.h"
#include "framework/net/connection/ConnectionEvents.h"
#include "framework/net/connection/GameState.h"
#include "game/runtime/GameStates.h"
#include "tests/support/game/GameTest.h"

namespace Velmora {
namespace {

using namespace testing;

class PlayerActionsTest : public GameTest {
protected:
    PlayerActionsTest() {
        Listen<GameStateEventData>([this](const GameStateEventData& event) {
            if (event.Is<GameStateCreatePlayer>()) _heard.push_back("create");
            // The token has to be stored before this state is announced. If it were not, the noted
            // text would differ and the comparison in the test would fail.
            if (event.Is<GameStatePlayerCreated>())
                _heard.push_back(LocalData().Token.Get().empty() ? "created without a token" : "created");
            if (event.Is<GameStatePlayerLoggedIn>()) _heard.push_back("logged in");
            if (event.Is<GameStateStartup>()) _heard.push_back("startup");
        });
        Listen<PlayerLoggedInEventData>([this] { _heard.push_back("finish event"); });
        // Or-ing keeps one blocking message visible even if others without Block follow it, until
        // a test resets the flag.
        Listen<MessageEventData>([this](const MessageEventData& event) { _wasBlocked |= event.Block; });
    }

    PlayerActions& Player() { return Gameplay().PlayerActions; }
    // The noted text depends on PlayerLoggedIn at the moment of the call, so a callback that runs
    // before the flag is set shows up as too early.
    Callback<> OnFinish() {
        return Late([this] { _heard.push_back(Gameplay().PlayerLoggedIn ? "callback" : "callback too early"); });
    }
    // Lets pending work finish before emptying the list, so each check sees only what was heard
    // since the last one.
    std::vector<std::string> TakeHeard() {
        Step();
        Settle();
        return std::exchange(_heard, {});
    }

    std::vector<std::string> _heard;
    bool _wasBlocked = false;
};

TEST_F(PlayerActionsTest, ANewPlayerIsCreatedOnceAndTheLaunchReportedOnce) {
    // Without a stored token this only announces the create state. No task is sent until
    // CreatePlayer is called below.
    Player().CreateOrLoginPlayer({}, OnFinish());
    EXPECT_THAT(TakeHeard(), ElementsAre("create"));
    EXPECT_THAT(TakeTasks(), IsEmpty());

    Player().CreatePlayer();
    EXPECT_THAT(TakeHeard(), ElementsAre("created"));
    EXPECT_TRUE(_wasBlocked);
    EXPECT_FALSE(LocalData().SaidMyChatHello.Get());
    // The token from the first creation stops this call with a warning. The single createplayer
    // task below therefore stands for both calls.
    Player().CreatePlayer();
    EXPECT_THAT(TakeHeard(), IsEmpty());
    EXPECT_THAT(Problems(), ElementsAre("[GAME] [ACTIONS] cannot create player, token already exists"));
    EXPECT_THAT(TakeTasks(), ElementsAre("unlogged/createplayer"));

    // The same call now finds a token and logs in instead. With no event passed, the logged-in
    // state is announced, and only after the callback.
    Player().CreateOrLoginPlayer({}, OnFinish());
    EXPECT_THAT(TakeHeard(), ElementsAre("callback", "logged in"));
    const auto first = TakeRequests();
    EXPECT_THAT(first, Contains(AllOf(StartsWith("logged/player/init"), HasSubstr("applaunch"))));
    // Times(0) turns this into a check of absence, so the console request is expected only where
    // DevTools is enabled.
    EXPECT_THAT(first, Contains(StartsWith("logged/player/console")).Times(DevTools::Enabled ? 1 : 0));

    // A passed event is sent in place of the logged-in state, again after the callback. The launch
    // was reported by the first login, so this init carries no applaunch.
    Player().CreateOrLoginPlayer(std::make_shared<PlayerLoggedInEventData>(), OnFinish());
    EXPECT_THAT(TakeHeard(), ElementsAre("callback", "finish event"));
    EXPECT_THAT(TakeRequests(), ElementsAre(AllOf(StartsWith("logged/player/init"), Not(HasSubstr("applaunch")))));
}

TEST_F(PlayerActionsTest, ARefusedCreationLeadsBackToTheStart) {
    Answer("unlogged/createplayer", R"({"ysmg": "not today"})");
    Player().CreatePlayer();
    // The refusal comes back later than the call, so the test waits for the first note before it
    // takes the list.
    ASSERT_TRUE(WaitUntil([&] { return !_heard.empty(); }));

    EXPECT_THAT(TakeHeard(), ElementsAre("startup"));
    EXPECT_THAT(Problems(), ElementsAre("[GAME] [ACTIONS] player creation failed"));
    EXPECT_THAT(Log(), Not(Contains(HasSubstr("player created"))));
}

TEST_F(PlayerActionsTest, ARefusedLoginTellsNobodyAndKeepsTheToken) {
    // A stored token leads to the login branch, so no creation is tried here even when the login
    // is refused.
    LocalData().Token.Set("forgotten");
    Player().CreateOrLoginPlayer({}, OnFinish());

    EXPECT_THAT(TakeHeard(), IsEmpty());
    EXPECT_THAT(Problems(), Contains(HasSubstr("game error")));
    EXPECT_FALSE(Gameplay().PlayerLoggedIn);
    // A failed login does not count the launch as reported.
    EXPECT_FALSE(Gameplay().AppLaunchSend);
    EXPECT_EQ(LocalData().Token.Get(), "forgotten");
}

TEST_F(PlayerActionsTest, EachActionSendsItsRequestAndPassesOnTheVerdict) {
    // Quiet actions only send. Answers passes the result to the callback, BlocksAndAnswers also
    // raises a blocking message, and IsShownAtOnce sends a further request after a refusal.
    enum Manner { Quiet, Answers, BlocksAndAnswers, IsShownAtOnce };
    const struct {
        std::function<void()> Call;
        std::string Task, Parameters;
        Manner Is = Quiet;
    } cases[] = {
        {[&] { Player().CheckPlayerName("Oak"); }, "unlogged/checkname", R"({"name":"Oak","lang":"pl"})"},
        {[&] { Player().ChangePlayerName("Oak", Verdict()); }, "logged/player/changename", R"({"name":"Oak"})",
         BlocksAndAnswers},
        {[&] {
             Player().SetPlayerLook({0, 43});
         },
         "logged/player/setskin", R"({"skins_csv":"0,43"})", IsShownAtOnce},
        {[&] { Player().ActivateMount(9); }, "logged/player/mountskin", R"({"skin_id":9})"},
        {[&] { Player().SetPlayerInfoMessage(""); }, "logged/player/setinfo", R"({"info":""})", IsShownAtOnce},
        {[&] { Player().GetHeroHistory(7); }, "logged/player/gethistory", R"({"id":7})"},
        {[&] { Player().GetPlayerProfile(7, true, Verdict()); }, "logged/player/getprofile",
         R"({"id":7,"check_invitation_status":1})", Answers},
        {[&] { Player().GetBossEventPlayersProfile(3); }, "logged/bossevent/getplayers", R"({"boss_event_id":3})"},
        {[&] { Player().ClaimDailyRewards(Verdict()); }, "logged/player/collectdailyreward", "{}", Answers},
    };
    LogIn();
    // CheckPlayerName adds this language to its request as lang.
    LocalData().PreferredLanguage.Set("pl");
    for (const auto& c : cases)
        for (const bool success : {true, false}) {
            SCOPED_TRACE(c.Task);
            Answer(c.Task, success ? "{}" : R"({"ysmg": "no"})");
            c.Call();
            Settle();
            std::vector<std::string> requests{c.Task + " " + c.Parameters};
            // SetPlayerLook and SetPlayerInfoMessage follow a refusal with an empty void request;
            // after a success they send nothing more.
            if (c.Is == IsShownAtOnce && !success) requests.push_back("logged/player/void {}");
            EXPECT_EQ(TakeRequests(), requests);
            const bool answers = c.Is == Answers || c.Is == BlocksAndAnswers;
            // The constructor takes a count and a value: an answering action that is refused gives
            // {false}, a quiet one gives an empty list.
            EXPECT_EQ(std::exchange(_verdicts, {}), std::vector<bool>(answers ? 1 : 0, success));
            EXPECT_EQ(std::exchange(_wasBlocked, false), c.Is == BlocksAndAnswers);
        }
}

TEST_F(PlayerActionsTest, AFailedCheckSendsNothingAndCallsNobody) {
    LogIn();
    Fill(R"({"player_messages": {"-1": {"t": "a"}, "5": {"rd": 1, "tkn": 1}}})");

    Player().CheckPlayerName("");
    Player().ActivateMount(0);
    Player().GetHeroHistory(0);
    Player().GetPlayerProfile(0, false, Verdict());
    // Each id fails for its own reason: -1 is in the data but negative, 5 is already read and
    // taken, and 6 does not exist.
    for (const int message : {-1, 5, 6}) {
        Player().ClaimMessageRewards(message, Verdict());
        Player().MarkMessageAsRead(message);
    }
    Settle();

    EXPECT_THAT(TakeRequests(), IsEmpty());
    // The callback is not called even with false, so a caller must not wait for a verdict after a
    // failed check.
    EXPECT_THAT(_verdicts, IsEmpty());
}

TEST_F(PlayerActionsTest, InboxMarksAreSetAtOnceAndARefusedClaimIsTakenBack) {
    LogIn();
    Fill(R"({"player_messages": {"5": {"rd": 0, "exp": 4000000000}}})");
    Answer("logged/messages/collect", R"({"ysmg": "no"})");
    const auto message = Data().PlayerMessages.Get(5);
    ASSERT_TRUE(message);

    // The mark is set before any answer arrives, and reading leaves the taken mark alone.
    Player().MarkMessageAsRead(5);
    EXPECT_EQ(message->Read.Value, 1);
    EXPECT_FALSE(message->Taken.Present());
    Player().ClaimMessageRewards(5, Verdict());
    EXPECT_EQ(message->Taken.Value, 1);
    // Taken is already 1, so this call stops before sending. That is why one collect request and
    // one verdict are expected.
    Player().ClaimMessageRewards(5, Verdict());  // a second tap
    Settle();

    EXPECT_THAT(TakeRequests(),
                ElementsAre(R"(logged/messages/markread {"msg_id":5})", R"(logged/messages/collect {"msg_id":5})"));
    EXPECT_THAT(_verdicts, ElementsAre(false));
    EXPECT_EQ(message->Taken.Value, 0);
}

}  // namespace
}  // namespace Velmora
