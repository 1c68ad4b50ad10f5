/*
 * Works the console window as a developer would, over a game that runs against the test host:
 * typing, completion, history and closing, then the server's own commands and a change of player,
 * and last the window templates and the inspection aids. Lines mostly go in through Enter, whose
 * result is compared with the rows expected as the answer. Later checks lean on earlier lines,
 * since history positions, gems and the logged-in player carry over within a test.
 */
#include "devtools/console/MessageCommand.h"
#include "devtools/console/Shell.h"
#include "engine/input/Input.h"
#include "engine/text/Label.h"
#include "game/runtime/messages/ServerMessages.h"
#include "tests/support/devtools/DevToolsTest.h"

namespace Velmora {
namespace {

using namespace testing;

struct ConsoleWindowTest : DevToolsTest {
    // Sends the key together with the character it would type, which differs between keyboard
    // layouts. That character must not land in the input: with a stray one in front, "hel" could
    // not be completed to "help " below.
    void PressConsoleKey(std::string typed) {
        Input::Current().QueueKey({Key::LeftOfOne});
        Type(std::move(typed));
        Step();
    }
    std::string Typed() { return TextOf("Console/Input"); }
};

TEST_F(ConsoleWindowTest, ADeveloperTypesOverTheRunningGame) {
    GoHome();
    EXPECT_EQ(TextOf("Strip/Server"), "dev");
    EXPECT_THAT(TextOf("Strip/DebugOverlay"), StartsWith("60 fps\n16.7 ms\n"));
    TakePicture("developer-strip");
    PressConsoleKey("`");
    EXPECT_THAT(ConsoleLines(), ElementsAre("collecting client commands, please wait...", "64 client commands added",
                                            EndsWith(" server commands added")));
    Type("hel");
    PressKey(Key::Tab);
    PressConsoleKey("§");
    EXPECT_FALSE(IsShown("Console/Window"));
    Tap("Strip/OpenConsole");
    // The completed text outlives closing and reopening the window.
    EXPECT_EQ(Typed(), "help ");
    PressKey(Key::Enter);

    EXPECT_THAT(Enter("panel rateuspopup"), ElementsAre("panel not found: rateuspopup\n"));
    EXPECT_THAT(Enter("panel None"), ElementsAre("panel not found: None\n"));
    EXPECT_THAT(Enter("panel RateUsPopup"), ElementsAre("showing panel: RateUsPopup\n"));
    ASSERT_TRUE(StepUntilShown("Panels/RateUsPopup"));
    Enter("what is <b>this</b>, and why is the line so long that it must wrap at the edge of the window?");
    // Printed straight to the shell, this adds a row but no history entry. Two steps up therefore
    // pass the long question and reach "panel RateUsPopup".
    Game().CommandShell->Print(Priority::Warning, "a warning");
    StepSeconds(0.5);
    PressKey(Key::Up);
    PressKey(Key::Up);
    EXPECT_EQ(Typed(), "panel RateUsPopup");
    TakePicture("console");
    PressKey(Key::Down);
    PressKey(Key::Down);

    const std::string token = LocalData().Token.Get();
    // The console may show the token, but the log may not; the check of Log below covers this
    // answer, the printed data root and the private argument alike.
    EXPECT_THAT(Enter("game.local_data.token"), ElementsAre(token + "\n"));
    EXPECT_THAT(Enter("game.inventory"), ElementsAre(ContainsRegex("^[0-9]+ : [0-9]+\n")));
    EXPECT_THAT(Enter("game.data_root.print"), ElementsAre(HasSubstr(token)));
    Engine::TakePicture("console-root");
    EXPECT_THAT(Enter("token hunter2"), ElementsAre("hunter2\n"));
    EXPECT_THAT(Log(), Not(Contains(AnyOf(HasSubstr(token), HasSubstr("hunter2")))));

    Tap(Vector2{0, -150});  // beside the console, which still takes the key
    PressKey(Key::Escape);
    StepSeconds(0.5);
    EXPECT_FALSE(IsShown("Console/Window"));
    // One Escape closes the console alone and does not also reach the popup beneath it.
    EXPECT_TRUE(IsShown("Panels/RateUsPopup"));
}

TEST_F(ConsoleWindowTest, TheServersCommandsAreOfferedAfterTheLogin) {
    GoHome();
    Tap("Strip/OpenConsole");
    EXPECT_THAT(Enter(".setgems 500"), ElementsAre("done"));
    EXPECT_EQ(Data().Player.Gems.Value, 500);
    EXPECT_THAT(Enter(".setgems"), ElementsAre(StartsWith("wrong number of arguments")));
    EXPECT_THAT(Enter(".help xp"), ElementsAre(StartsWith(R"({"xp")")));
    EXPECT_THAT(Enter(".help"), ElementsAre(HasSubstr("setenergy")));
    EXPECT_THAT(Enter(".login 5"), ElementsAre("unknown command or wrong argument"));
    // The last row holds the refusal just received, and its red must be more than twice its green,
    // so that errors stand out from ordinary answers.
    const Color color = Find("Console/Rows")->GetAll<Label>().back()->GetColor();
    EXPECT_GT(color.R, 2 * color.G);

    Shell& shell = dynamic_cast<Shell&>(*Game().CommandShell);
    shell.CommandGatherer.AddCommand(MessageCommand<Messages::PlayerConsoleMessage, std::string>({"commandLine"}));
    // Two rows come back: "True" from the client command that sends the message, then "done" from
    // the server that ran the line inside it.
    EXPECT_THAT(Enter(R"(m.player_console "setenergy 7")"), ElementsAre("True\n", "done"));
    EXPECT_EQ(Data().Player.Energy.Value, 7);

    const auto creator = Core().GetService<ICommandsCreator>();
    creator->AddServerCommands(Game(), "no JSON");
    EXPECT_THAT(Problems(), ElementsAre("cannot parse server commands help"));
    // An entry whose value is a bare number is still registered, with neither description nor
    // arguments, whereas text that is no JSON at all leaves a problem.
    creator->AddServerCommands(Game(), R"({"odd": 5})");
    EXPECT_THAT(Enter("help .odd"), ElementsAre(".odd - \nusage: .odd\n"));

    // As a second player, and back to the first one.
    const std::int64_t first = Data().Player.Id.Value;
    // Clearing the stored player makes the next start log in as a new one; the id is compared
    // below to make sure of it.
    Enter("game.local_data.clear-player");
    StartAgain();
    GoHome();
    ASSERT_NE(Data().Player.Id.Value, first);
    Tap("Strip/OpenConsole");
    EXPECT_THAT(Enter(fmt::format(".login {}", first)), Contains(StartsWith("success")));
    // The id alone is not enough, since the main panel must be up again too before the state is
    // read.
    ASSERT_TRUE(StepUntil([&] { return Data().Player.Id.Value == first && IsShown("Panels/Main"); }));
    Settle();
    EXPECT_EQ(Data().Player.Gems.Value, 500);
    // The login as the first player must not collect the server commands a second time.
    EXPECT_THAT(ConsoleLines(), Contains(EndsWith("server commands added")).Times(1));
}

TEST_F(ConsoleWindowTest, TheTemplatesAreSoundAndTheAidsStartOnce) {
    for (const auto& file : std::filesystem::directory_iterator(ProjectFolder() / "content/DevTools")) {
        if (file.path().extension() != ".json") continue;
        // Resources are named without their extension, so the stem is passed on.
        EXPECT_THAT(Resources::Current().Check("DevTools/" + file.path().stem().string()), IsEmpty());
    }
    ASSERT_TRUE(StepUntilShown("Strip"));
    Show(R"({ "UiTestInitializer": {} })");
    Shell& shell = dynamic_cast<Shell&>(*Game().CommandShell);
    shell.Execute("remote-inspector.start");
    // The second start is deliberate: it must leave "already initialized" as the only problem and
    // must not repeat the tree in the log.
    shell.Execute("remote-inspector.start");
    EXPECT_THAT(Log(), AllOf(Contains(StartsWith("UI automation")).Times(1),
                             Contains(HasSubstr("\n      Form (off) [")).Times(1)));
    EXPECT_THAT(Problems(), ElementsAre("already initialized"));

    LocalData().ServerType.Set("timeshift");
    Step();
    EXPECT_EQ(TextOf("Strip/Server"), "timeshift");
}

}  // namespace
}  // namespace Velmora
