/*
 * Plays the game against a scripted test server and checks what it sends, what remains in the data
 * root and which events it raises around login, restart, pause and a dropped connection. A test
 * typically prepares the server with Answer, Control or Fill, acts through Client, Game or
 * Gameplay, and lets the exchange finish with Settle before it looks at requests, tasks or the
 * model. Server behaviour has to be set before the action that depends on it, and baselines are
 * read before the data is disturbed.
 */
#include "tests/support/game/GameTest.h"

#include "framework/ui/ITutorialState.h"
#include "game/runtime/DeveloperConsole.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/GameSettings.h"
#include "game/runtime/GameStates.h"

namespace Velmora {
namespace {

using namespace testing;

// Stands in for the tutorial service. Progress hands out whatever Step holds at that moment, so a
// test changes the next request by assigning Step. The service is registered by address, so the
// object must stay in scope while messages are sent.
struct Tutorial : Owner, ITutorialState {
    bool IsAnyTutorialActive() const override { return true; }
    std::optional<TutorialProgress> Progress() const override { return Step; }

    std::optional<TutorialProgress> Step;
};

TEST_F(GameTest, EachGroupOfRequestsHasItsCommonParameters) {
    LogIn();
    Tutorial tutorial;
    // The step is present though it holds default values, so a missing tut_ver below is due to the
    // kind of message and not to a missing tutorial.
    tutorial.Step.emplace();
    Core().AddService<ITutorialState>(&tutorial);
    // Settle has to come before the read, because back() is this message only once it has reached
    // the server.
    const auto sent = [this](NetworkMessage message) {
        Client().SendMessage(std::move(message));
        Settle();
        return _server.Requests().back().Document;
    };
    const auto hasVersion = HasSubstr(R"("version":"1.0.1.180")");
    const auto hasNoLogin = Not(AnyOf(HasSubstr("token"), HasSubstr("tut_ver")));

    EXPECT_THAT(sent(LoggedMessage("player/void")),
                AllOf(hasVersion, HasSubstr(R"("token":")" + LocalData().Token.Get() + '"')));
    EXPECT_THAT(sent(UnLoggedMessage("nop")), AllOf(hasVersion, hasNoLogin));
    EXPECT_THAT(sent(NetworkMessage("chat")), AllOf(Not(hasVersion), hasNoLogin));

    // An empty token does not hold the request back: it goes out without the field, and a single
    // problem that mentions the token is reported.
    LocalData().Token.Set("");
    Answer("logged/player/void");
    EXPECT_THAT(sent(LoggedMessage("player/void")), Not(HasSubstr("token")));
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("token")));
}

TEST_F(GameTest, ATutorialStepRidesOnTheRequestsThatItNames) {
    LogIn();
    Answer("logged/battle/tutorial");
    Tutorial tutorial;
    Core().AddService<ITutorialState>(&tutorial);

    // The message itself always carries step_no 99. A step that names no request, or names
    // battle/tutorial, replaces it with 3 and adds its other values; one that names battle/move
    // leaves 99 alone. A return step of 0 is still sent, since only an absent one is left out.
    const struct {
        std::optional<TutorialProgress> Step;
        std::string Sent;
    } cases[] = {
        {std::nullopt, R"({"step_no":99})"},
        {{{2, 3, 20, "roll"}}, R"({"step_no":3,"tut_ver":2,"step_all":20,"step_name":"roll"})"},
        {{{2, 3, 20, "roll", 0, "battle/tutorial"}},
         R"({"step_no":3,"tut_ver":2,"step_all":20,"step_name":"roll","return_to_step":0})"},
        {{{2, 3, 20, "roll", 1, "battle/move"}}, R"({"step_no":99})"},
    };
    for (const auto& c : cases) {
        tutorial.Step = c.Step;
        LoggedMessage message("battle/tutorial");
        message.Add("step_no", 99);
        Client().SendMessage(message);
        Settle();
        EXPECT_THAT(TakeRequests(), ElementsAre("logged/battle/tutorial " + c.Sent));
    }
}

TEST_F(GameTest, ToBeLoggedInTakesALoginAPlayerAndAToken) {
    LogIn();
    const std::string token = LocalData().Token.Get();
    const std::int64_t id = Data().Player.Id.Value;

    // The first three rows each take away one condition, so a check that forgot any of them would
    // fail. The loop sets the three values anew in every round, which keeps one row from affecting
    // the next.
    const struct {
        bool Login, Player, Token, Expected;
    } cases[] = {
        {false, true, true, false}, {true, false, true, false}, {true, true, false, false}, {true, true, true, true}};
    for (const auto& c : cases) {
        Gameplay().PlayerLoggedIn = c.Login;
        Data().Player.Id.Set(c.Player ? id : 0);
        LocalData().Token.Set(c.Token ? token : "");
        EXPECT_EQ(Game().IsPlayerLoggedIn(), c.Expected);
        Game().UpdatePlayerData();
        Settle();
        // The bool serves as the element count: false gives an empty list, true a list with one
        // task. Parentheses are needed, as braces would ask for a list of elements.
        EXPECT_EQ(TakeTasks(), std::vector<std::string>(c.Expected, "logged/player/void"));
    }
}

TEST_F(GameTest, AFullRestartClearsTheRootBetweenTheTutorialsStopAndTheNewStart) {
    LogIn();
    std::vector<bool> hadPlayer;
    // Notes whether the root still has a player at the moment of the event. The expected true,
    // false means that listeners to the tutorial's stop can still read the player, while the
    // startup state begins with an empty root.
    const auto look = [&] { hadPlayer.push_back(Data().Player.Id.Present()); };
    _owner.Listen<StopTutorialEventData>(look);
    _owner.Listen<GameStateEventData>([&](const GameStateEventData& state) {
        if (state.Is<GameStateStartup>()) look();
    });

    Game().Restart();
    Settle();

    EXPECT_THAT(hadPlayer, ElementsAre(true, false));
    EXPECT_FALSE(Gameplay().PlayerLoggedIn);
}

TEST_F(GameTest, AFullRestartStaysDueUntilItHasHappened) {
    int startups = 0;
    _owner.Listen<GameStateEventData>(
        [&](const GameStateEventData& state) { startups += state.Is<GameStateStartup>(); });

    LogIn();
    // Refusal starts after the login, so that it hits the connection attempt made by the restart.
    Control("refuse 503");
    const std::size_t attempts = _server.UpgradeCount();
    Game().Restart();
    // Wait until an attempt has reached the server; lifting the refusal earlier could let the
    // first attempt succeed, and nothing would be tested.
    ASSERT_TRUE(StepUntil([&] { return _server.UpgradeCount() > attempts; }));
    Control("refuse 0");
    Settle();
    EXPECT_EQ(startups, 1) << "after a failed attempt";

    LogIn();
    Game().Restart();
    // Pause and resume come before Settle, while the restart is still under way, and must neither
    // swallow it nor double it.
    for (const bool paused : {true, false}) Core().ApplicationController.NotifyApplicationPaused(paused);
    Settle();
    EXPECT_EQ(startups, 2) << "after a pause";

    LogIn();
    // No restart is due any more, so a plain reconnection must leave the count at 2.
    Control("drop");
    Settle();
    EXPECT_EQ(startups, 2);
}

TEST_F(GameTest, WhatTheServerNoLongerNamesAfterAnAbsenceIsGone) {
    LogIn();
    const struct {
        const char* Name;
        std::function<void()> Be;
    } absences[] = {{"a lost connection", [this] { Control("drop"); }},
                    {"a pause", [this] {
                         for (const bool paused : {true, false})
                             Core().ApplicationController.NotifyApplicationPaused(paused);
                     }}};
    // The answer names a single fighter of battle 105, which is less than the full battle that
    // toCome expects later.
    Answer("logged/battle/setemoji", R"({"battle_log": {"105": {"fighters": {"9": [{"id": 101}]}}}})");
    Game().Reload();
    Settle();
    const std::int64_t guild = Data().Player.GuildId.Value;
    const auto toCome = [this] { return Data().BattleLog.GetBattle(105)->Lines.Find(9)->Size(); };
    for (const auto& absence : absences) {
        SCOPED_TRACE(absence.Name);
        // The baselines are taken before Fill adds entries that the server does not know, and
        // again in each round.
        const auto members = Data().Guilds.GetGuild(guild)->Members.Size();
        const auto battles = Data().BattleLog.Size();
        const auto fighters = [this] { return Data().BattleLog.GetBattle(101)->Lines.Find(9)->Size(); };
        const auto known = fighters();
        // Adds battle 5, fighter 77 and member 77 of the player's own guild, which must vanish
        // after the absence, and guild 99 with two members for the partial update further down.
        // Doubled braces are literal ones for fmt.
        Fill(fmt::format(
            R"({{"battle_log": {{"5": {{"livets": 1}}, "103": {{"msgidx": 0, "fighters": {{"9": [{{"id": 77}}]}}}}}},
                              "guilds":
                             {{"{}": {{"members": {{"77": {{}}}}}}, "99": {{"members": {{"1": {{}}, "2": {{}}}}}}}}}})",
            guild));
        absence.Be();
        Gameplay().BattleActions.UseEmoji(105, 9, 0);  // goes out first, and is answered with one fighter
        Settle();
        // The emoji's answer arrives ahead of the full data. If it were taken for the complete
        // battle, 105 would be left with one fighter.
        EXPECT_GT(toCome(), 1u);
        EXPECT_EQ(Data().Guilds.GetGuild(guild)->Members.Size(), members);
        EXPECT_EQ(Data().BattleLog.Size(), battles);
        EXPECT_FALSE(Data().BattleLog.GetAnyBattleFighter(77));

        // Once the absence is dealt with, updates merge again: naming only member 2 must keep
        // member 1, so the size stays 2.
        Fill(R"({"guilds": {"99": {"members": {"2": {"lvl": 3}}}},
                 "battle_log": {"101": {"fighters": {"9": [{"id": 101, "sc": 3}]}}}})");
        EXPECT_EQ(Data().Guilds.GetGuild(99)->Members.Size(), 2u) << "news of one member";
        EXPECT_GE(fighters(), known) << "news of one fighter";
    }

    Tutorial tutorial;
    Core().AddService<ITutorialState>(&tutorial);
    // Battle 5 above disappears when the server does not name it, but a battle with a negative id
    // has to outlive both kinds of absence.
    Fill(R"({"battle_log": {"-3": {"livets": 1}}})");
    for (const auto& absence : absences) {
        absence.Be();
        Settle();
        EXPECT_TRUE(Data().BattleLog.GetBattle(-3)) << "made up for a training, " << absence.Name;
    }
}

TEST_F(GameTest, AResumeThatCutsOffALoginKeepsTheBattlesThatItDoesNotName) {
    LogIn();
    Game().Reload();
    Settle();
    const auto battles = Data().BattleLog.Size();
    ASSERT_GT(battles, 1u);
    Fill(R"({"battle_log": {"103": {"msgidx": 0}}})");

    // The server falls silent before the login and speaks again only after the resume. The single
    // Step in between gets the login going, so the pause meets it unanswered.
    Control("silence on");
    Gameplay().PlayerActions.CreateOrLoginPlayer();
    Step();
    for (const bool paused : {true, false}) Core().ApplicationController.NotifyApplicationPaused(paused);
    Control("silence off");
    Settle();
    EXPECT_THAT(TakeTasks(), Contains("logged/player/backgroundrestore"));
    EXPECT_EQ(Data().BattleLog.Size(), battles);
}

TEST_F(GameTest, ANewConnectionEndsTheWaitForAPayment) {
    // No payment is started here, yet exactly one Finished is expected after the drop.
    std::vector<PaymentEventData::StateType> states;
    _owner.Listen<PaymentEventData>([&](const PaymentEventData& payment) { states.push_back(payment.State); });
    Control("drop");
    Settle();
    EXPECT_THAT(states, ElementsAre(PaymentEventData::StateType::Finished));
}

TEST_F(GameTest, AResumeCountsFromTheTenthFrameOnOrAfterAPause) {
    Restart();
    // Here frame is an absolute number, so calls after one Restart must not go backwards. The log
    // is emptied just before the notification, which leaves only the lines that it causes to be
    // counted.
    const auto restartsIn = [this](int frame, bool paused) {
        StepFrames(frame - Core().FrameCountProvider.GetFrameCount());
        TakeLog();
        Core().ApplicationController.NotifyApplicationPaused(paused);
        return std::ranges::count(TakeLog(), "[GAME] game restart");
    };
    EXPECT_EQ(restartsIn(9, false), 0);
    EXPECT_EQ(restartsIn(10, false), 1);
    EXPECT_EQ(restartsIn(10, true), 0);

    // After a pause the tenth frame no longer matters: paused in frame 2, the game restarts on the
    // resume in frame 3. Without one, frame 9 was too early above.
    Restart();
    EXPECT_EQ(restartsIn(2, true), 0);
    EXPECT_EQ(restartsIn(3, false), 1);
}

TEST_F(GameTest, TheConsoleGetsItsCommandsAndTheServersAnswersWhileItsShellLives) {
    struct Shell : IShell {
        void Print(Priority, std::string_view) override {}
        void Execute(std::string_view) override {}
    };
    struct Console : Owner, ICommandsCreator {
        // The type needs its namespace because plain Game would find the fixture's method of that
        // name.
        void Create(Velmora::Game&, IShell&) override { ++Created; }
        void AddServerCommands(Velmora::Game&, std::string_view) override {}
        std::unique_ptr<Owner> ConnectServerResponses(IShell&) override {
            ++Connected;
            return nullptr;
        }
        int Created = 0, Connected = 0;
    } console;
    Core().AddService<ICommandsCreator>(&console);
    // Where DevTools are disabled nothing may be created, connected or reported, so the same
    // expectations hold with a count of 0.
    const int once = DevTools::Enabled ? 1 : 0;

    Game().SetupCommands(nullptr);
    EXPECT_THAT(Problems(), AllOf(SizeIs(once), Each("[GAME] empty shell, no commands created")));
    {
        Shell shell;
        Game().SetupCommands(&shell);
        Game().ConnectConsoleOutput();
    }
    // The shell was destroyed at the end of the block. Were it still used, Connected would reach
    // 2.
    Game().ConnectConsoleOutput();
    EXPECT_EQ(console.Created, once);
    EXPECT_EQ(console.Connected, once);
}

TEST_F(GameTest, TheRepositoryHoldsSettingsWithoutCredentials) {
    const auto settings = GameSettings::Get();
    // An assertion that stops the test, since the next line dereferences the settings.
    ASSERT_TRUE(settings);
    EXPECT_THAT(settings->AvatarsUploadCredentials, IsEmpty());
}

TEST_F(GameTest, TheReportsForTheStatistics) {
    LogIn();
    AnalyticsActions& analytics = Gameplay().AnalyticsActions;
    analytics.SendBiPopupClickMessage(7, "ShopPanel", "close");
    EXPECT_EQ(Gameplay().RequestsInProgressCount(), 1);
    // Offers 0 and -1 send nothing, so the six calls in this test make four requests.
    for (const int id : {0, -1, 5}) analytics.SendBiOfferClickMessage(id, true);
    analytics.SendBiGuildJoinFailMessage(10, true, false, "full");
    analytics.SendBiGuildJoinFailMessage(10, false, true, "level", 3);
    Settle();

    EXPECT_EQ(Gameplay().RequestsInProgressCount(), 0);
    EXPECT_THAT(TakeRequests(), ElementsAre(HasSubstr("ShopPanel"), HasSubstr(":5"), HasSubstr("\"apply_search\""),
                                            HasSubstr("\"tutorial\"")));
}

}  // namespace
}  // namespace Velmora
