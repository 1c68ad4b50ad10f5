// The commands that a developer types.
#include "localserver/subjects/shop/Offers.h"
#include "localserver/world/Subject.h"

#include <fmt/format.h>
#include <sstream>

namespace Server {

namespace {

// The upper limit for each command that goes through WithAmount; the limit itself is still
// allowed.
constexpr std::int64_t LargestConsoleAmount = 1'000'000;

using Outcome = std::optional<std::string>;  // what is said; none for a wrong argument

// Name is compared exactly and has no dot. Argument and Description serve only the help. Perform
// may write to the answer besides what it says.
struct ConsoleCommand {
    std::string_view Name, Argument, Description;
    Outcome (*Perform)(const Call& call, std::string_view argument, Document& answer);
};

// AddEnergy takes a difference, not a level: with 30 in "en", an amount of 100 adds 70 and an
// amount of 10 adds -20.
void SetEnergy(const Call& call, std::int64_t amount, Document&) {
    AddEnergy(call.World, *call.Sender, amount - NumberIn(call.Sender->Wire, "en"), call.Now);
}

void SetGems(const Call& call, std::int64_t amount, Document&) { call.Sender->Wire["gems"] = amount; }

void GiveXp(const Call& call, std::int64_t amount, Document& answer) { AddXp(*call.Sender, amount, answer); }

// Makes a Perform function out of one that takes a number. Change is a template argument, so each
// use is a plain function whose address fits in Commands.
template <void (*Change)(const Call&, std::int64_t, Document&)>
Outcome WithAmount(const Call& call, std::string_view argument, Document& answer) {
    // Text that is no number becomes -1 and fails the same test as a negative amount. 0 is
    // allowed.
    const std::int64_t amount = ParseNumber(argument).value_or(-1);
    if (amount < 0 || amount > LargestConsoleAmount) return std::nullopt;
    Change(call, amount, answer);
    // Must follow Change, so that the answer tells the new values.
    answer["player"] = DescribeValues(*call.Sender);
    return "done";
}

// Answers with the same "login" as CreatePlayer and LogInByAccount, here for any id in Players. An
// id that is not there counts as a wrong argument.
Outcome LogInAs(const Call& call, std::string_view argument, Document& answer) {
    const auto player = call.World.Players.find(IdOf(argument));
    if (player == call.World.Players.end()) return std::nullopt;
    answer["login"] = {{"id", player->first}, {"token", player->second.Token}};
    return fmt::format("success: you are player {}", player->first);
}

Outcome BuyOffer(const Call& call, std::string_view argument, Document& answer) {
    return GiveOffer(call.World, *call.Sender, argument, call.Now, answer) ? "done" : Outcome();
}

// Declared ahead, since Commands points to Help and Help reads Commands.
Outcome Help(const Call& call, std::string_view argument, Document& answer);

constexpr ConsoleCommand Commands[] = {
    {"help", "[command]", "Describes the server's commands", Help},
    {"energy", "amount", "Sets your energy", WithAmount<SetEnergy>},
    {"setenergy", "amount", "Sets your energy", WithAmount<SetEnergy>},
    {"setgems", "amount", "Sets your gems", WithAmount<SetGems>},
    {"xp", "amount", "Gives you experience", WithAmount<GiveXp>},
    {"buyoffer", "offer id", "Gives you that offer without payment", BuyOffer},
    {"login", "player id", "Starts again as that player", LogInAs},
};

// Without an argument it describes all commands, otherwise the one of that name. An unknown name
// leaves the document empty and so counts as a wrong argument. The text is JSON, with the argument
// in a list of one.
Outcome Help(const Call&, std::string_view argument, Document&) {
    Document help;
    for (const ConsoleCommand& command : Commands)
        if (argument.empty() || argument == command.Name)
            help[command.Name] = Document{{"desc", command.Description},
                                          {"args", boost::json::array(1, boost::json::string(command.Argument))}};
    return help.empty() ? Outcome() : serialize(help);
}

void RunConsoleCommand(const Call& call, Document& answer) {
    std::istringstream line{std::string(TextIn(call.Request, "param"))};
    std::string name, argument;
    // Reads two words and drops the rest: ".energy 50 now" gives "energy" and "50" once the dot is
    // gone. Empty input leaves both empty, and no command has an empty name.
    line >> name >> argument;
    if (name.starts_with('.')) name.erase(0, 1);

    const auto command = std::ranges::find(Commands, name, &ConsoleCommand::Name);
    const Outcome outcome = command != std::end(Commands) ? command->Perform(call, argument, answer) : std::nullopt;
    // An unknown command and a wrong argument both end as an empty outcome, so they share one
    // message and "ok" is false.
    answer["console"] = {{"msg", outcome.value_or("unknown command or wrong argument")}, {"ok", outcome.has_value()}};
}

const Registered registered{{.Tasks = {{"logged/player/console", RunConsoleCommand}}}};

}  // namespace

}  // namespace Server
