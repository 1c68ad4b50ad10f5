// The real client against the local server's world, from an empty data folder on.
#include "tests/support/client/RoadTest.h"

#include <fstream>
#include <set>
#include <sstream>

namespace Velmora {
namespace {

using namespace testing;

// Bases are built in the order they are listed, so LargePhone is complete before RoadTest begins.
struct WholeRoadTest : LargePhone, RoadTest {
    using RoadTest::RoadTest;

    // The road up to and including that step.
    std::vector<RoadStep> RoadTo(std::string_view name) {
        // Steps are taken off the end until the named one is last. With a name that is not on the
        // road the list runs empty, and at() throws instead of reading past it.
        std::vector<RoadStep> road = Road();
        while (road.at(road.size() - 1).Name != name) road.pop_back();
        return road;
    }

    // What can happen on the way, and needs a new start or a new try.
    std::vector<RoadStep> Mishaps() {
        const auto isLoggedIn = [this] { return WasRaised("GameStatePlayerLoggedIn"); };
        const std::vector<std::string> fullRestart = {"GameStateSoftReloadStarted",     "GameStateHardReloadFinished",
                                                      "StopTutorialEventData",          "GameStateStartup",
                                                      "GameStateStaticDataDownloading", "GameStateStaticDataDownloaded",
                                                      "GameStatePlayerLoggedIn"};
        // The order matters: the third step leaves the server refusing connections, and the fourth
        // can only succeed by ending that.
        return {
            {.Name = "the server is silent",
             .Do =
                 [this] {
                     // Nothing else may be under way, or the silence would swallow more than the
                     // message sent here.
                     Settle();
                     Control("silence on");
                     Gameplay().ServerActions.VoidMessage();
                     ASSERT_TRUE(StepUntil([this] { return !IsAnythingUnderWay(); }));  // until it is swallowed
                     Control("silence off");
                     // The answer never comes, and the clock jumps ahead so that the client gives
                     // up on it without the test waiting for real.
                     _clock->Advance(13);
                 },
             .Until = isLoggedIn,
             .States = fullRestart},
            {.Name = "the server asks for a restart",
             .Do = [this] { Fill(R"({"forceinit": 1})"); },
             .Until = isLoggedIn,
             .States = fullRestart},
            {.Name = "the server is down",
             .Do =
                 [this] {
                     // Refusing comes before dropping; the other way round the client could be
                     // connected again before the refusal holds.
                     Control("refuse 502");
                     Control("drop");
                 },
             .Until = [this] { return WasRaised("GameStateMaintenance"); },
             .States = {"GameStateSoftReloadStarted", "GameStateSoftReloadFinished", "GameStateMaintenance"}},
            {.Name = "it is up again",
             .Do =
                 [this] {
                     Control("refuse 0");
                     Gameplay().GameActions.Restart();
                 },
             .Until = isLoggedIn,
             .States = fullRestart},
        };
    }

    // What the client has written to its log files.
    std::string LogFiles() const {
        // All files run together into one string, which the caller searches as if it were a single
        // line.
        std::ostringstream text;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(_data.Path()))
            if (entry.path().extension() == ".log") text << std::ifstream(entry.path()).rdbuf();
        return text.str();
    }
};

TEST_F(WholeRoadTest, ANewPlayerPlaysAWholeBattleAndNoLogShowsTheToken) {
    ASSERT_TRUE(Play(Road()));
    ASSERT_TRUE(Play(Mishaps()));
    // Of all the mishaps only the silent server may leave a problem in the log. The player is
    // created once, although the mishaps bring three more logins.
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("waiting too long for response")));
    EXPECT_THAT(TakeTasks(), Contains("unlogged/createplayer").Times(1));

    const std::string token = LocalData().Token.Get();
    ASSERT_THAT(token, Not(IsEmpty()));
    StartAgain();  // the first run's files are complete
    // The token is looked for in the client's log, in the server's, and in the files on disk.
    for (const std::vector<std::string>& log : {Log(), _serverLog.Lines(), {LogFiles()}}) {
        const auto shows = [&](std::string_view text) {
            return std::ranges::any_of(log, [&](std::string_view line) { return line.find(text) != line.npos; });
        };
        // Proves that the log has content and reaches the login; an empty one would pass the next
        // check without saying anything.
        EXPECT_TRUE(shows("logged/player/init"));
        EXPECT_FALSE(shows(token));
    }
}

// Each sign-in is tried from a start with an empty token, so only the account chosen can tell who
// the player is. Facebook is new here and gives a second player; Google Play was linked on the
// road and must give the first one's id again.
TEST_F(WholeRoadTest, ASignInMakesALinkedPlayerAndBringsThemBackWithoutTheToken) {
    const auto signInWithoutToken = [this](std::string_view button) {
        LocalData().Token.Set("");
        StartAgain();
        ASSERT_TRUE(StepUntilShown("SocialLogin"));
        EXPECT_FALSE(IsShown("PlayAsGuest"));
        TapWhenShown(button);
        ASSERT_TRUE(StepUntilShown("Panels/Main"));
    };
    ASSERT_TRUE(Play(SignIn()));
    const Bridge::Player* player = &Data().Player;
    // A copy, since the player is looked up anew after each restart.
    const std::int64_t first = player->Id.Value;
    EXPECT_TRUE(player->IsConnectedToGooglePlay() && !player->IsConnectedToFacebook());

    signInWithoutToken("SocialLogin/Facebook");
    player = &Data().Player;
    EXPECT_NE(player->Id.Value, first);
    EXPECT_TRUE(player->IsConnectedToFacebook() && !player->IsConnectedToGooglePlay());

    signInWithoutToken("SocialLogin/GooglePlay");
    EXPECT_EQ(Data().Player.Id.Value, first);
}

// Checks the support code itself: the refused move keeps the step from reaching its end, and the
// failure must name that step.
TEST_F(WholeRoadTest, AStepThatFailsIsNamed) {
    Answer("logged/battle/move", R"({"ysmg": "not now"})");
    EXPECT_THAT(Play(Road()).message(), StartsWith(R"(step "roll Attack": not done within 10 s)"));
}

TEST_F(WholeRoadTest, AReloadWithUnchangedStaticDataTakesFewRequests) {
    GoHome();
    PutOffVersionCheck();
    // Called to empty the list, so that the one compared below starts with the dropped connection.
    TakeTasks();
    Control("drop");
    Settle();
    EXPECT_TRUE(WasRaised("RefreshDataEventData"));
    // The full list in order: static data are not asked for again.
    EXPECT_THAT(TakeTasks(), ElementsAre("unlogged/nop", "logged/player/init", "logged/battle/getleaguestats"));
}

TEST_F(WholeRoadTest, RefusedStaticDataEndTheStartWithoutALogin) {
    GoHome();
    TakeStates();
    TakeTasks();
    Answer("unlogged/getstaticdata", R"({"ysmg": "not now"})");

    StartAgain();
    ASSERT_TRUE(StepUntil([this] { return WasRaised("GameStateStaticDataDownloading"); }));
    Settle();
    // Time for a login that should not come to show itself in the lists below.
    StepSeconds(2);
    EXPECT_THAT(Problems(), ElementsAre("[GAME] [ACTIONS] downloading static data failed"));
    EXPECT_THAT(TakeTasks(), ElementsAre("unlogged/getpreconfig", "unlogged/nop", "unlogged/getstaticdata",
                                         "unlogged/getfilesinfo", "unlogged/getfilesinfo"));
    EXPECT_THAT(TakeStates(), ElementsAre("GameStateStaticDataDownloading", "GameStateStartRefused"));
}

TEST_F(WholeRoadTest, TheWorldLivesThroughAnHour) {
    ASSERT_TRUE(Play(RoadTo("spend the last energy")));
    const std::int64_t guildId = Data().Player.GuildId.Value;
    const std::size_t battlesBefore = Data().BattleLog.Size();
    TakeLog();

    std::set<std::int64_t> gifts;
    for (int minute = 1; minute <= 60; ++minute) {
        // Names the minute in every failure message from the loop body.
        SCOPED_TRACE(fmt::format("minute {}", minute));
        const std::int64_t energy = Data().Player.Energy.Value;
        const std::int64_t score = OpponentsScore();
        PassTime(60);

        EXPECT_GT(OpponentsScore(), score);
        // Below the limit, energy has to grow within the minute; at the limit it only has to stay.
        // With a limit of 50, 30 must become more than 30, while 50 must be more than 49.
        EXPECT_GT(Data().Player.Energy.Value, std::min<std::int64_t>(energy, Data().Setup.EnergyLimit.Value - 1));
        EXPECT_GE(Data().BattleLog.GetActiveBattles(guildId, Now()).size(), 2u);
        for (const auto& battle : Data().BattleLog.GetAllBattles()) {
            const int finished = battle->FinishedLinesCount.Value;
            if (finished == battle->LinesCount.Value) continue;
            // The count of finished lines is also the index of the one being played: after 3
            // finished lines, index 3 is the fourth. Its end must not have passed, or the battle
            // has fallen behind the clock.
            EXPECT_GE(battle->Actions().GetLineTimestamps(finished).End, Now()) << "battle " << battle->Id;
        }
        // Gathered each minute by id, so a gift that is gone by the end of the hour still counts,
        // and one that stays counts once.
        for (const auto& gift : Data().Gifts.GetGifts())
            if (gift->GetGroup() == Bridge::Gift::Group::Normal) gifts.insert(gift->Id);
    }

    // A battle takes twenty minutes, and two run at a time.
    const std::size_t ended = Data().BattleLog.GetFinishedBattles(guildId, Now() + 1, false).size();
    // Sixty minutes hold three rounds of two battles, which makes six; one of them may still be
    // running at the end.
    EXPECT_GE(ended, 5u);
    // Each battle that ended was followed by one new battle, and left one battle gift.
    EXPECT_EQ(Data().BattleLog.Size(), battlesBefore + ended);
    EXPECT_EQ(Data().Gifts.GetBattleGifts().size(), ended);
    EXPECT_GE(gifts.size(), 10u);
    // A whole hour passes without any change of state, so without a reload or a new login.
    EXPECT_THAT(TakeStates(), IsEmpty());

    const std::vector<std::string> log = Log();
    for (const char* news :
         {R"("sc":)", R"("finline":10)", R"("livets":)", R"("layout":2)", R"("layout":1)", R"("en":)"})
        EXPECT_TRUE(testing::Value(log, Contains(HasSubstr(news)))) << news;
}

struct ProductRoadTest : WholeRoadTest, WithParamInterface<const char*> {
    ProductRoadTest() : WholeRoadTest(GetParam()) {}

    // A later run, whose connection is dropped once the server has answered `answered` requests, or has swallowed the
    // one after them.
    void StartAndDrop(std::size_t answered, bool swallowsNext) {
        StartAgain();
        TakeLog();
        // Requests of earlier runs stay in the server's list, so only those after this point are
        // counted.
        const std::size_t before = _server.Requests().size();
        const auto received = [&] { return _server.Requests().size() - before; };
        ASSERT_TRUE(StepUntil([&] { return Client().IsConnected() && received() >= answered; }));
        // Under silence the next request arrives and is counted, but stays unanswered. The silence
        // ends before the drop, so that the new connection gets its answers.
        if (swallowsNext) {
            Control("silence on");
            ASSERT_TRUE(StepUntil([&] { return received() > answered; }));
            Control("silence off");
        }
        Control("drop");
    }
};

TEST_P(ProductRoadTest, TapsLeadHomeAndTheSecondStartNeedsNone) {
    const std::map<std::string, std::string> pictures = {
        {"first start", "-privacy"}, {"accept the privacy policy", "-login"}, {"greetings", "-home"}};
    TakePicture(_product + "-loading");
    for (const RoadStep& step : RoadTo("dress the hero")) {
        // Played one step at a time, since some pictures have to be taken between two steps.
        ASSERT_TRUE(Play({step}));
        if (pictures.contains(step.Name)) TakePictures(_product + pictures.at(step.Name));
    }
    const std::int64_t id = Data().Player.Id.Value;
    Settle();
    TakeTasks();

    StartAgain();
    ASSERT_TRUE(StepUntilShown("Panels/Main/Running"));
    // The stored player logs in again; creating one here would mean that the first start was
    // forgotten.
    EXPECT_THAT(TakeTasks(), AllOf(Contains("logged/player/init"), Not(Contains("unlogged/createplayer"))));
    EXPECT_TRUE(Game().IsPlayerLoggedIn());
    EXPECT_EQ(Data().Player.Id.Value, id);
    // The armor put on in the last step of the road comes back after the restart.
    EXPECT_EQ(Data().Player.Skin.Value.ArmorId, 256u);
}

TEST_P(ProductRoadTest, ASecondStartLeadsHomeOnceWhereverTheConnectionIsDropped) {
    GoHome();
    const std::int64_t id = Data().Player.Id.Value;
    TakeTasks();
    // An undisturbed second start goes first and gives the list of requests at which the
    // connection is then dropped.
    StartAgain();
    GoHome();
    std::vector<std::string> tasks = TakeTasks();
    ASSERT_THAT(tasks, Contains("logged/player/init"));
    // What follows the popup queue's first question comes only when a greeting is closed.
    const auto question = std::ranges::find(tasks, "unlogged/getlatestclientversion");
    ASSERT_NE(question, tasks.end());
    // The question itself stays in the list, as the last request to be tried.
    tasks.erase(question + 1, tasks.end());

    for (std::size_t request = 0; request < tasks.size(); ++request) {
        for (const bool isAnswered : {false, true}) {
            SCOPED_TRACE(fmt::format("request {}, {}, answered: {}", request, tasks[request], isAnswered));
            // Each request is lost once on its way and once just after its answer. For index 2,
            // two are answered and the third is swallowed, then three are answered before the
            // drop. The macro is needed because a failed ASSERT leaves only the helper, not this
            // test.
            ASSERT_NO_FATAL_FAILURE(StartAndDrop(request + isAnswered, !isAnswered));
            ASSERT_NO_FATAL_FAILURE(GoHome());
            StepSeconds(2);
            Settle();
            EXPECT_TRUE(IsShown("Panels/Main/Running"));
            EXPECT_FALSE(IsShown("Panels/Loading") || IsShown("ReloadCover"));
            // The log was emptied after the restart, so a second showing would mean that the
            // reconnect led home twice.
            EXPECT_THAT(Log(), Contains("[PANELS] showing panel Main").Times(1));
            EXPECT_EQ(Data().Player.Id.Value, id);
            EXPECT_THAT(Problems(), IsEmpty());
        }
    }
}

INSTANTIATE_TEST_SUITE_P(Products, ProductRoadTest, Values("velmora", "kestrow"));

}  // namespace
}  // namespace Velmora
