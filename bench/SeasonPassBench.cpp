// What it costs to open the season pass and the ranking of players, and to keep the pass up to date.
#include "bench/Budget.h"
#include "bench/RunningGame.h"
#include "client/season/pass/SeasonPassPanel.h"

#include <fmt/ranges.h>

namespace Velmora {

namespace {

// Looked up anew at each call, and false while the panel is not showed.
Ref<SeasonPassPanel> Screen() { return PanelsManager::GetShowedPanel<SeasonPassPanel>(PanelType::SeasonPassPanel); }

void Open(RunningGame& game, int tab) {
    PanelsManager::Show(PanelType::SeasonPassPanel, tab);
    // The panel need not be there when Show returns, so the frames until it appears count as part
    // of the opening.
    game.StepUntil([] { return static_cast<bool>(Screen()); });
}

void Close(RunningGame& game) {
    // The check lets this run with no panel showed, as in the first call of leaveAndRank.
    if (Screen()) Screen()->Close();
    game.StepUntilAtRest();
}

void Give32Tiers(RunningGame& game) {
    std::vector<std::string> tiers;
    // Tier 1 has 100 points and tier 32 has 3,200. Doubled braces in the format come out as single
    // ones.
    for (int no = 1; no <= 32; ++no)
        tiers.push_back(fmt::format(
            R"({{"no": {}, "season_no": 1, "pts": {}, "normal": {{"en": 5}}, "premium": {{"gems": 9, "en": 50}}}})", no,
            100 * no));
    game.Push(fmt::format(R"({{"static_seasonpasses": [{}]}})", fmt::join(tiers, ",")));
}

void OpenPassOf32Tiers(benchmark::State& state) {
    RunningGame game;
    Give32Tiers(game);
    TimeAgainstBudget(
        state, 30, [&] { Open(game, SeasonPassPanel::TiersTab); }, [&] { Close(game); });
}
BENCHMARK(OpenPassOf32Tiers)->Iterations(10)->Unit(benchmark::kMillisecond);

void UpdateOpenPassOf32Tiers(benchmark::State& state) {
    RunningGame game;
    Give32Tiers(game);
    Open(game, SeasonPassPanel::TiersTab);
    // One frame is stepped after each refresh, so that refreshes do not follow each other without
    // a frame between them.
    TimeAgainstBudget(
        state, 4, [] { Screen()->Refresh(); }, [&] { game.StepFrames(1); });
}
BENCHMARK(UpdateOpenPassOf32Tiers)->Iterations(50)->Unit(benchmark::kMillisecond);

void OpenRankingOf250Players(benchmark::State& state) {
    RunningGame game;
    std::vector<int> ids;
    std::vector<std::string> profiles;
    // 250 ids, both ends included; each player's ptsrank is the id itself, so no two are equal.
    for (int id = 5001; id <= 5250; ++id) {
        ids.push_back(id);
        profiles.push_back(
            fmt::format(R"("{0}": {{"name": "Player{0}", "guild": 10, "lvl": 5, "spass": {{"ptsrank": {0}}}}})", id));
    }
    const auto leaveAndRank = [&] {  // each opening brings the server's own, shorter ranking
        Close(game);
        game.Push(fmt::format(R"({{"players_season_ranking": [{}], "pinfo": {{{}}}}})", fmt::join(ids, ","),
                              fmt::join(profiles, ",")));
    };
    // Called once ahead, so that the first opening finds the long ranking as the later ones do.
    leaveAndRank();
    TimeAgainstBudget(
        state, 100, [&] { Open(game, SeasonPassPanel::RankingTab); }, leaveAndRank);
}
BENCHMARK(OpenRankingOf250Players)->Iterations(10)->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace Velmora
