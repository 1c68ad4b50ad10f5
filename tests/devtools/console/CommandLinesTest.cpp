// The shell without a window and without a game.
#include "devtools/console/Shell.h"
#include "engine/base/Files.h"
#include "tests/support/framework/FrameworkTest.h"

namespace Velmora {
namespace {

using namespace testing;

std::string Buy(int id, std::optional<std::string> note) { return fmt::format("{} <{}>", id, note.value_or("none")); }
bool Negate(bool flag) { return !flag; }
void Nothing() {}
// Returns its argument so that the secret reaches the printed answer; a leak into the log or the
// history file can then be detected.
std::optional<std::string> Secret(std::optional<std::string> secret) { return secret; }

struct CommandLinesTest : FrameworkTest {
    CommandLinesTest() { StartShell(); }

    // Calling this again replaces the shell with a new one over the same file storage, which
    // stands for a restart of the program. The commands belong to the shell's gatherer, so they
    // have to be added anew each time, while Printed lives in the fixture and is kept.
    void StartShell() {
        Shell.emplace(Core().Logger, _owner.Late([this](Priority priority, std::string_view text) {
            Printed += fmt::format("{}: {}", NameOf(priority), text);
        }),
                      &Core().FileStorage);
        Shell->CommandGatherer.AddCommands({{"store.buy", &Buy, {"id", "note"}},
                                            {"store.buy-offer", &Negate, {"flag"}},
                                            {"nothing", &Nothing},
                                            {"token", &Secret, {"token"}, Private}});
    }
    // Taking the text out of Printed leaves it empty, so each call returns only what was printed
    // since the last one. This relies on the answer being printed before Execute returns.
    std::string Run(std::string_view line) {
        Shell->Execute(line);
        return std::exchange(Printed, {});
    }
    std::string HistoryFile() { return ReadWholeFile(_data.Path() / "tessane/console/history").value(); }

    std::optional<Velmora::Shell> Shell;
    std::string Printed;
};

TEST_F(CommandLinesTest, EachLinePrintsItsAnswer) {
    const char* const helpOfHelp =
        "Info: help, h, ? - print info about all available commands\nusage: help [command]\n"
        "  command - (optional) help for specific command\n";
    const std::pair<const char*, const char*> cases[] = {
        {"store.buy 7", "Info: 7 <none>\n"},
        {R"(  store.buy   7 "a  b" )", "Info: 7 <a  b>\n"},
        {R"(store.buy 7 "")", "Info: 7 <>\n"},
        {R"(store.buy 7 "a b c)", "Info: 7 <a b c>\n"},
        {"store.buy-offer TRUE", "Info: False\n"},
        {"store.buy", "Info: store.buy\nstore.buy-offer"},
        {"store.b 7", "Info: store.buy\nstore.buy-offer"},
        {"store.buy abc", "Error: wrong argument id: abc\n"},
        {"store.buy 1 2 3", "Error: wrong number of arguments, expected 2, current 3"},
        {"store.buy-offer", "Error: wrong number of arguments, expected 1, current 0"},
        {"xyz 1", "Error: command not found: xyz 1"},
        {"nothing", ""},
        {"hel", ""},
        {"", ""},
        {"s", "Info: search\nstore.buy\nstore.buy-offer"},
        {"s FLAG", "Info: store.buy-offer - \nusage: store.buy-offer flag\n  flag -  \n"},
        {"! zzz", ""},
        {"h he", helpOfHelp},
        {"? ?", helpOfHelp},
        {"help store.", "Info: number of commands: 2\n\nstore.buy - \nstore.buy-offer - \n"},
    };
    for (const auto& [line, printed] : cases) EXPECT_EQ(Run(line), printed) << line;
    // Six is the four commands of the fixture plus help and search; aliases such as h and ? are
    // not counted.
    EXPECT_THAT(Run("help"),
                AllOf(StartsWith("Info: number of commands: 6\n\nhelp, h, ? - "), HasSubstr("\nsearch, s, ! - ")));

    Run("  ");
    // The name is taken, so the first registration stays in force: "token a" below still answers
    // with "a", which Nothing could not do.
    Shell->CommandGatherer.AddCommand({"token", &Nothing});
    Shell->CommandGatherer.AddAlias("token", "h");
    Shell->CommandGatherer.AddAlias("missing", "m");
    EXPECT_EQ(Run("token a"), "Info: a\n");
    EXPECT_THAT(Problems(),
                ElementsAre(EndsWith("[SHELL] cannot split command string"), EndsWith("already exists, neglecting"),
                            EndsWith("alias already exists"), EndsWith("to not existing command")));
}

TEST_F(CommandLinesTest, NamesAreCompletedAsFarAsTheyAgree) {
    // A single match is completed to its main name, even from an alias, and keeps what follows:
    // "to abc" becomes "token abc". With several matches only their common start is left, so "st
    // 1" loses its argument.
    const std::pair<const char*, const char*> cases[] = {{"hel", "help "},      {"?", "help "}, {"to abc", "token abc"},
                                                         {"st 1", "store.buy"}, {"xyz", "xyz"}, {" ", " "}};
    for (const auto& [line, completed] : cases) EXPECT_EQ(Shell->AutoComplete(line), completed);
    // Printed is never emptied in this test, so this also proves that only the ambiguous "st 1"
    // listed its candidates.
    EXPECT_EQ(Printed, "Info: store.buy\nstore.buy-offer");
}

TEST_F(CommandLinesTest, TheHistoryOutlivesTheRunButNoSecretDoes) {
    for (const char* line : {"store.buy 1", "", "token hunter2", "tok hunter2"}) Run(line);
    // The empty line is not recorded, and a private command loses its arguments in the file even
    // when its name was shortened to "tok". In memory the running shell still offers the whole
    // line, as the check of GetCurrent below shows.
    EXPECT_EQ(HistoryFile(), "store.buy 1\ntoken\ntok\n");
    EXPECT_THAT(Log(), AllOf(Contains("[CONSOLE] 1 <none>\n"), Not(Contains(HasSubstr("hunter2")))));
    Shell->History.MoveToPrevious();
    EXPECT_EQ(Shell->History.GetCurrent(), "tok hunter2");
    Shell->History.MoveToNext();
    // The first step passes the newest entry and the second goes beyond the end, where there is no
    // current line.
    Shell->History.MoveToNext();
    EXPECT_EQ(Shell->History.GetCurrent(), std::nullopt);

    for (int number = 1; number <= 150; ++number) Run(fmt::format("x{}", number));
    StartShell();
    Run("last");
    // The file is cut to 100 lines: x52 to x150 are 99, and "last" is the hundredth.
    EXPECT_THAT(HistoryFile(), AllOf(StartsWith("x52\n"), EndsWith("x150\nlast\n")));
    // More steps than there are entries stop at the oldest one instead of wrapping round or
    // running out.
    for (int step = 0; step < 200; ++step) Shell->History.MoveToPrevious();
    EXPECT_EQ(Shell->History.GetCurrent(), "x52");
}

}  // namespace
}  // namespace Velmora
