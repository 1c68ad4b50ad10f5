/*
 * Checks what the game and server actions send, what their callers hear after a success and a
 * refusal, and which of them restart the game, add console commands or drop the connection. One
 * table covers the plain requests, and the actions with further effects have tests of their own.
 * The tests prepare the server's answer first, then call the action, let it settle and take the
 * recorded requests, which empties the record for the next round.
 */
#include "game/runtime/DeveloperConsole.h"
#include "tests/support/game/GameTest.h"

namespace Velmora {
namespace {

using namespace testing;

// Each accessor bears the name of the type it returns. Inside the struct the plain name means the
// method, so the type needs its namespace in front.
struct GameAndServerActionsTest : GameTest {
    Velmora::GameActions& GameActions() { return Gameplay().GameActions; }
    Velmora::ServerActions& ServerActions() { return Gameplay().ServerActions; }
};

TEST_F(GameAndServerActionsTest, EachPlainRequestAndWhatItsCallerHears) {
    // For callers that get no verdict. It notes true whenever it is called, so a restore that goes
    // on after a refusal gives {true, true}.
    const Callback<> always = Late([this] { _verdicts.push_back(true); });
    const std::vector<bool> flag = {true, false}, both = {true, true}, nothing;
    const struct {
        std::function<void()> Call;
        std::string Task, Parameters;
        std::vector<bool> Heard;  // after a success, then after a refusal
    } cases[] = {
        {[&] { GameActions().GetStartupConfig(Verdict()); }, "unlogged/getpreconfig", "{}", flag},
        {[&] { GameActions().SendPushNotificationToken("abc", Verdict()); }, "logged/player/setnotificationtoken",
         R"({"ntoken":"abc"})", flag},
        {[&] { GameActions().SaveTutorialStep(); }, "logged/player/savetutorial", "{}", nothing},
        {[&] { GameActions().SaveTutorialStep(0); }, "logged/player/savetutorial", R"({"restore_state":0})", nothing},
        {[&] { GameActions().RateGame("a@b.c", "fine", 4, Verdict()); }, "logged/player/addrate",
         R"({"email":"a@b.c","message":"fine","stars":4})", flag},
        {[&] { ServerActions().BackgroundRestore(always); }, "logged/player/backgroundrestore",
         R"({"battle_msg_ids":""})", both},
        {[&] { ServerActions().GetClientStrings("pl", Verdict()); }, "unlogged/getclientstrings", R"({"lang":"pl"})",
         flag},
        {[&] { ServerActions().ExecuteServerCommand("gems 5", Verdict()); }, "logged/player/console",
         R"({"param":"gems 5"})", flag},
        {[&] { ServerActions().DownloadGraphics("Ios", 75, Verdict()); }, "unlogged/getfilesinfo", R"({"quality":75})",
         flag},
        {[&] { ServerActions().VoidMessage(); }, "logged/player/void", "{}", nothing},
        {[&] { ServerActions().CheckLatestVersion(Verdict()); }, "unlogged/getlatestclientversion", "{}", flag},
        {[&] { ServerActions().SendAppsFlyerData("x1", Verdict()); }, "logged/player/sendappsflyerdata",
         R"({"appsflyer_id":"x1"})", flag},
    };
    LogIn();
    for (const auto& c : cases) {
        // Verdicts from both answers add up in this order and are compared only after the loop, so
        // flag means true for the success and then false for the refusal.
        for (const char* answer : {"{}", R"({"ysmg": "no"})"}) {
            Answer(c.Task, answer);
            c.Call();
            Settle();
            EXPECT_THAT(TakeRequests(), ElementsAre(c.Task + " " + c.Parameters));
        }
        EXPECT_EQ(std::exchange(_verdicts, {}), c.Heard) << c.Task;
    }
}

TEST_F(GameAndServerActionsTest, ARestoreNamesTheKnownBattlesAndGoesOnAfterARefusal) {
    LogIn();
    Fill(R"({"battle_log": {"21": {"guild1": 1}, "17": {"msgidx": 40}}, "staticdata_ts": "7"})");
    Data().StaticDataTimestamp.MarkDownloaded();
    Answer("logged/player/backgroundrestore", R"({"ysmg": "no"})");

    GameActions().BackgroundRestore({}, Late([this] { _verdicts.push_back(true); }));
    Settle();
    // Each battle adds its id and its message index, or 0 where none is known. Battle 21 has no
    // msgidx and gives 21,0, while battle 17 gives 17,40. The order is that of the data, not of
    // the ids.
    EXPECT_THAT(TakeRequests(), ElementsAre(R"(logged/player/backgroundrestore {"battle_msg_ids":"21,0,17,40"})"));
    EXPECT_THAT(_verdicts, SizeIs(1));
}

TEST_F(GameAndServerActionsTest, TheMaintenanceCheckRestartsUnlessAKnownOneGoesOn) {
    // The game goes on only if maintenance was known before and the answer still reports it, as
    // with 90 and then 60. An answer without the value, or a refusal, restarts it.
    const struct {
        const char *Known, *Answer;
        bool Restarts;
    } cases[] = {
        {nullptr, R"({"maintenance_on": 60})", true},
        {R"({"maintenance_on": 90})", R"({"maintenance_on": 60})", false},
        {R"({"maintenance_on": 90})", "{}", true},
        {R"({"maintenance_on": 90})", R"({"ysmg": "no"})", true},
    };
    // Only rows with a Known value fill the data, so the row without one stands first, before any
    // has been filled in.
    for (const auto& c : cases) {
        if (c.Known) Fill(c.Known);
        Answer("unlogged/checkmaintenance", c.Answer);
        TakeLog();
        ServerActions().CheckForMaintenance();
        Settle();
        EXPECT_THAT(TakeTasks(), ElementsAre("unlogged/checkmaintenance"));
        // The bool serves as a count: true asks for exactly one such line, false for none.
        EXPECT_THAT(Log(), Contains("[GAME] game restart").Times(c.Restarts)) << c.Answer;
        EXPECT_THAT(Log(), Contains("maintenance still in progress").Times(!c.Restarts)) << c.Answer;
    }

    Data().MaintenanceOn.Set(900);
    // Once the server is marked as down, the check sends no request and leaves the value of 900 as
    // it was.
    Data().MaintenanceOn.IsServerDown = true;
    ServerActions().CheckForMaintenance();
    Settle();
    EXPECT_THAT(TakeTasks(), IsEmpty());
    EXPECT_EQ(Data().MaintenanceOn.Value, 900);
}

TEST_F(GameAndServerActionsTest, TheServersCommandsGoToTheConsoleAndAreNotLeftAsAnAnswer) {
    // Stands in for the console and keeps each help text it is given, so the test can tell a call
    // with empty text from no call.
    struct Creator : Owner, ICommandsCreator {
        void Create(Velmora::Game&, IShell&) override {}
        void AddServerCommands(Velmora::Game&, std::string_view help) override { Help.emplace_back(help); }
        std::unique_ptr<Owner> ConnectServerResponses(IShell&) override { return nullptr; }
        std::vector<std::string> Help;
    } creator;
    Core().AddService<ICommandsCreator>(&creator);
    LogIn();

    for (const char* answer : {R"({"ysmg": "no"})", R"({"console": {"msg": "the list"}})"}) {
        Answer("logged/player/console", answer);
        ServerActions().GetServerCommands();
        Settle();
        EXPECT_THAT(TakeRequests(), ElementsAre(R"(logged/player/console {"param":"help"})"));
        // The flag is set after the refusal too, and it does not keep the second round from asking
        // again.
        EXPECT_TRUE(Gameplay().ServerCommandsAdded);
    }
    EXPECT_THAT(creator.Help, ElementsAre("", "the list"));
    // The text was handed to the creator, so the stored response is emptied rather than left for a
    // later reader.
    EXPECT_EQ(Data().Console.Response.Value, "");
}

TEST_F(GameAndServerActionsTest, AddressesComeFromTheChosenServerAndItsSetup) {
    // There is no graphics address until the setup data brings one.
    EXPECT_EQ(ServerActions().GetGraphicsServerUrl(), std::nullopt);
    Fill(R"({"setup": {"assets_url": "http://content/"}})");
    EXPECT_EQ(ServerActions().GetGraphicsServerUrl(), "http://content/");

    LocalData().ServerType.Set("nowhere");
    EXPECT_EQ(ServerActions().GetServerUrl(), _server.HttpUrl());  // the choice waits for the reset
    // The reset makes the stored choice count and ends the current connection. From then on an
    // unknown server name yields no address, only a warning that names it.
    GameActions().ResetNetworkSettings();
    EXPECT_FALSE(Client().IsConnected());
    if (!DevTools::Enabled) return;  // a production build knows one server only
    EXPECT_EQ(ServerActions().GetServerUrl(), std::nullopt);
    EXPECT_THAT(Problems(), AllOf(Not(IsEmpty()), Contains(HasSubstr("nowhere"))));
}

}  // namespace
}  // namespace Velmora
