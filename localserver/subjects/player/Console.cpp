// The commands that a developer types.
#include "localserver/world/Subject.h"

#include <sstream>

namespace Server {

namespace {

constexpr std::int64_t LargestConsoleAmount = 1'000'000;

void RunConsoleCommand(const Call& call, Document& answer) {
    std::istringstream line{std::string(TextIn(call.Request, "param"))};
    std::string command, argument;
    line >> command >> argument;
    if (command.starts_with('.')) command.erase(0, 1);

    if (command == "help") {
        const auto entry = [](std::string_view text) {
            return Document{{"desc", text}, {"args", boost::json::array(1, "amount")}};
        };
        const Document help{{"energy", entry("Sets your energy")}, {"xp", entry("Gives you experience")}};
        answer["console"] = {{"msg", serialize(help)}, {"ok", true}};
        return;
    }

    Player& player = *call.Sender;
    const std::int64_t amount = ParseNumber(argument).value_or(-1);
    const bool isUnderstood = (command == "energy" || command == "xp") && amount >= 0 && amount <= LargestConsoleAmount;
    answer["console"] = {{"msg", isUnderstood ? "done" : "unknown command or wrong amount"}, {"ok", isUnderstood}};
    if (!isUnderstood) return;
    if (command == "energy")
        AddEnergy(call.World, player, amount - NumberIn(player.Wire, "en"), call.Now);
    else
        AddXp(player, amount, answer);
    answer["player"] = DescribeValues(player);
}

const Registered registered{{.Tasks = {{"logged/player/console", RunConsoleCommand}}}};

}  // namespace

}  // namespace Server
