// What the answer to a roll costs the main thread in a large battle that is being watched.
#include "game/model/battle/BattleData.h"

#include "bench/Budget.h"
#include "bench/RunningFramework.h"
#include "game/model/Root.h"
#include "game/model/battle/BattleDataHandler.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

constexpr int Lines = 10, FightersInLine = 60;

// Makes battle 12 of the player's guild 10 against guild 20. All ten lines hold the same 60
// fighters, 600 entries in all.
std::string Login() {
    std::vector<std::string> fighters, lines;
    // Fighter 42, whom the roll changes later, begins with the score 42 * 7919 % 1000 = 598 and
    // team 1.
    for (int id = 1; id <= FightersInLine; ++id)
        fighters.push_back(fmt::format(R"({{"id": {0}, "nm": "Knight of the north {0}", "sc": {1}, "tm": {2}, "ow": {3},
            "skin": [1, 2, 3, 4, 5, 6, 0], "horse": {{"id": 7, "ts": -1}}, "shc": 2, "cc": "PL"}})",
                                       id, id * 7919 % 1000, 1 + id % 2, id % 5 == 0 ? 1 : 0));
    for (int line = 0; line < Lines; ++line)
        lines.push_back(fmt::format(R"("{}": [{}])", line, fmt::join(fighters, ",")));
    return fmt::format(R"({{"player": {{"id": 42, "guild": 10, "name": "Ada", "xp": 1000, "en": 100}},
        "battle_log": {{"12": {{"guild1": 10, "guild2": 20, "linescnt": {}, "fighters": {{{}}}}}}}}})",
                       Lines, fmt::join(lines, ","));
}

void DiffAndReadRoll(benchmark::State& state) {
    const RunningFramework framework;
    ServiceLocator& core = *Services::Core();
    Bridge::Root root;
    root.Update(Login());
    BattleDataHandler handler(&core.Logger, &core.EventsHub);
    // The battle and line watched here have to be those that the roll names, or no diff would be
    // counted.
    handler.ListenToBattle(12, 5);

    struct : Owner {
        using Owner::Listen;
    } listener;
    benchmark::IterationCount diffs = 0;
    // The flag counts as 0 or 1, so events without ForceUpdate add nothing.
    listener.Listen<BattleActionEventData>([&](const BattleActionEventData& event) { diffs += event.ForceUpdate; });

    const Document roll(R"({"req_id": 3, "ts": 1700000000, "player": {"id": 42, "xp": 1010, "en": 99},
        "move": {"slots": [1, 1, 1], "type": 1, "val": 50},
        "battle_log": {"12": {"msgidx": 9, "fighters": {"5": [{"id": 42, "sc": 1500}]}}}})");
    // The handler gets the roll before the root takes it in, so in the first round it can still
    // find the old score of 598 there. Later rounds repeat the same roll. The tick comes between
    // rounds, outside the figure.
    TimeAgainstBudget(
        state, 0.2,
        [&] {
            handler.OnDataUpdate(roll, root);
            root.Update(roll);
        },
        [&] { core.Tick(); });
    // A handler that passed over the roll would look very fast, so exactly one forced diff for
    // each round is required.
    if (diffs != state.iterations()) state.SkipWithError("not every roll gave a diff of the watched line");
}
BENCHMARK(DiffAndReadRoll)->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace Velmora
