// The rolls of the tutorial's three trainings. They are the same for everybody, since the tutorial explains them. The
// client keeps the teams and the scores.
#include "localserver/subjects/battle/Symbol.h"
#include "localserver/world/Subject.h"

#include <algorithm>
#include <fmt/format.h>

namespace Server {

namespace {

using boost::json::array;
using enum Symbol;

struct Step {
    Symbol Type;
    std::int64_t Value = 0;  // BigXp has none: it gives what is missing to the next level
    bool IsPair = false;
    bool IsBlocked = false;
};

// The first training reaches its goal of 2,000 points with the last roll. The second brings the 840 points that the
// tutorial leaves over. Three swords bring twice as much as two, and each level more than the one before.
// clang-format off
const std::map<std::int64_t, std::vector<Step>> Scripts = {
    {1, {{Attack, 200}, {Xp, 10, true}, {Attack, 100, true}, {Energy, 5}, {Attack, 100, true},
         {Crit, 600}, {Attack, 200}, {Attack, 200}, {BigXp}, {Crit, 600}}},
    {2, {{Gift, 1}, {Attack, 120, true}, {Xp, 10, true}, {Attack, 120, true}, {Attack, 120, true},
         {Energy, 5}, {Shield, 1}, {Crit, 480, false, true}, {BigXp}}},
    {3, {{Attack, 360}, {Attack, 180, true}, {Attack, 180, true}, {Attack, 360}, {Crit, 900}}}};
// clang-format on
constexpr Step AfterTheScript{Attack, 180, true};
constexpr std::int64_t AttackXp = 2, CritXp = 10;
constexpr std::int64_t TrainingWithGems = 2;  // its last roll reaches a goal that promises some
constexpr std::int64_t WithSkirmish = 3;      // its last roll is asked for again when the time runs out, and pays again

std::int64_t XpToNextLevel(const Player& player) { return NumberIn(player.Wire, "xp1") - NumberIn(player.Wire, "xp"); }

// Takes the stake and pays. Gives the whole answer except "player".
Document Play(const Call& call, const Step& step) {
    Player& player = *call.Sender;
    AddEnergy(call.World, player, -NumberIn(call.Request, "multiplier"), call.Now);
    const int symbol = static_cast<int>(step.Type);
    Document move{{"slots", array{symbol, step.IsPair ? static_cast<int>(Shield) : symbol, symbol}},
                  {"type", symbol},
                  {"val", step.Value}};
    Document result;
    std::int64_t xp = 0;
    switch (step.Type) {
        case Attack: xp = AttackXp; break;
        case Crit:
            xp = CritXp;
            move["crit_result"] = {{"block", step.IsBlocked ? 1 : 0},
                                   {"pl", -1},
                                   {"sc", step.Value},
                                   {"sh", 0},
                                   {"xp", xp},
                                   {"xpkill", 0}};
            break;
        case Energy: AddEnergy(call.World, player, step.Value, call.Now); break;
        case Xp: xp = step.Value; break;
        case BigXp: move["val"] = xp = XpToNextLevel(player); break;
        case Shield: player.Wire["sh"] = std::min(NumberIn(player.Wire, "sh") + step.Value, MostShields); break;
        case Gift:
            result["giftselect"] =
                array{Document{{"t", 2}, {"v", 3}, {"pl", 0}}, Document{{"t", 2}, {"v", 5}, {"pl", 0}},
                      Document{{"t", 1}, {"v", 20}, {"pl", 0}}};
            break;
    }
    // A level-up screen that the tutorial does not expect would stand in its way.
    AddXp(player, step.Type == BigXp ? xp : std::min(xp, XpToNextLevel(player) - 1), result);
    result["move"] = move;
    return result;
}

// A training begins anew after a restart. Its rolls then look as they did, but neither cost nor pay again.
void Roll(const Call& call, Document& answer) {
    Player& player = *call.Sender;
    const std::int64_t training = NumberIn(call.Request, "tutorial_no"), step = NumberIn(call.Request, "step_no");
    const std::int64_t multiplier = NumberIn(call.Request, "multiplier");
    const std::string key = fmt::format("{}/{}", training, step);
    const auto script = Scripts.find(training);

    if (multiplier < 1) {
        answer["error"] = "wrong multiplier";
    } else if (player.Own["training_rolls"].contains(key)) {
        Add(answer, DocumentIn(player.Own["training_rolls"], key));
    } else if (multiplier > NumberIn(player.Wire, "en")) {
        Refuse(answer, "You don't have enough energy.");
    } else if (script == Scripts.end() || step < 1 || step > std::ssize(script->second)) {
        Add(answer, Play(call, AfterTheScript));
    } else {
        const Document result = Play(call, script->second[step - 1]);
        const bool isLast = step == std::ssize(script->second);
        if (training == TrainingWithGems && isLast)
            NumberAt(player.Wire, "gems") += call.World.Settings.Product == "kestrow" ? 1 : 2;
        if (training != WithSkirmish || !isLast) player.Own["training_rolls"][key] = result;
        Add(answer, result);
    }
    answer["player"] = DescribeValues(player);
}

const Registered registered{{.Tasks = {{"logged/battle/tutorial", Roll}}}};

}  // namespace

}  // namespace Server
