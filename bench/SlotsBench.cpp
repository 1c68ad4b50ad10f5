#include "framework/ui/lists/Slots.h"

#include "bench/Budget.h"
#include "bench/RunningFramework.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "framework/ui/bars/ProgressBar.h"

namespace Tessane {
namespace {

class BenchRow : public Component {
public:
    void Setup(int score) {
        _name->SetText("Player " + std::to_string(score));
        _score->SetText(std::to_string(score));
        _bar->SetValue(static_cast<float>(score % 100) / 100);
    }

private:
    Ref<Label> _name = Field("_name"), _score = Field("_score");
    Ref<ProgressBar> _bar = Field("_bar");
};
const Registered<BenchRow> registered;

constexpr std::string_view Ranking = R"({ "Slots": { "_slotTemplate": {
    "size": [600, 96], "TessaneImage": {}, "BenchRow": { "_name": "Name", "_score": "Score", "_bar": "Bar" },
    "children": [ { "name": "Name", "Label": {} }, { "name": "Score", "Label": {} }, { "use": "Widgets/Bar" },
                  { "use": "Widgets/Button" } ] } } })";

// Every set-up brings other values.
void SetUp200RowsAgain(benchmark::State& state) {
    const RunningFramework framework;
    const Ref<SceneObject> list = Instantiate(Template::Parse("Ranking", Ranking), Scene::Current().Root());
    list->SetActive(true);
    const Ref<Slots> slots = list->Get<Slots>();
    int score = 0;
    const auto rebuild = [&] { slots->RebuildSlots(200, [&](BenchRow& row, int) { row.Setup(score += 7); }); };
    const auto empty = [&] {
        slots->RebuildSlots(0, nullptr);
        Scene::Current().EndFrame();  // frees the rows
    };
    rebuild();
    if (list->Children().size() != 200) return state.SkipWithError("the rows were not made");

    const std::vector<double> best = BestTimes(state, {{rebuild}, {rebuild, empty}});
    ReportBudget(state, best[0] / best[1], 0.2, "of the time to build them");
    state.counters["build_ms"] = best[1];
}
BENCHMARK(SetUp200RowsAgain)->Iterations(50)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Tessane
