// What running countdowns add to a frame, and what a label costs that is given the text it has.
#include "bench/Budget.h"
#include "bench/RunningFramework.h"
#include "engine/content/Template.h"
#include "engine/scene/Time.h"
#include "engine/text/Label.h"
#include "framework/ui/ILocalization.h"
#include "framework/ui/texts/GenericTimerBehaviour.h"
#include "framework/ui/texts/TextSetter.h"

#include <chrono>

namespace Tessane {

namespace {

constexpr int FramesPerSecond = 60;

class Units : public Owner, public ILocalization {
    std::optional<std::string> FindText(std::string_view) const override { return "{0} units"; }
};

std::int64_t Now() { return std::llround(Time::Real()); }

struct Second {
    double MeanFrame = 0, LongestFrame = 0;  // milliseconds
};

Second PlaySecond(RunningFramework& framework) {
    using namespace std::chrono;
    Second second;
    for (int frame = 0; frame < FramesPerSecond; ++frame) {
        const auto start = steady_clock::now();
        framework.Step();
        const double milliseconds = duration<double, std::milli>(steady_clock::now() - start).count();
        second.MeanFrame += milliseconds / FramesPerSecond;
        second.LongestFrame = std::max(second.LongestFrame, milliseconds);
    }
    return second;
}

// Of several seconds, since other work slows a machine now and then.
Second PlayBestSecond(RunningFramework& framework) {
    Second best = PlaySecond(framework);
    for (int round = 0; round < 4; ++round) {
        const Second second = PlaySecond(framework);
        best = {std::min(best.MeanFrame, second.MeanFrame), std::min(best.LongestFrame, second.LongestFrame)};
    }
    return best;
}

// Compares countdowns with the same widgets showing a fixed text. All are set in one frame, so they tick in one frame.
void ThousandCountdowns(benchmark::State& state) {
    RunningFramework framework;
    Units units;
    Services::Core()->AddService<ILocalization>(&units);
    std::vector<Ref<SceneObject>> countdowns;
    for (int i = 0; i < 1000; ++i) {
        countdowns.push_back(Instantiate(Template::Load("Widgets/Countdown"), Scene::Current().Root()));
        countdowns.back()->SetActive(true);
        countdowns.back()->Find("Plate")->SetActive(true);
        countdowns.back()->GetBelow<Label>()->SetText("fixed");
    }
    const Second idle = PlayBestSecond(framework);

    for (const auto& countdown : countdowns) countdown->Get<GenericTimerBehaviour>()->SetTimer(Now, Now() + 3000);
    const Ref<Label> label = countdowns.back()->GetBelow<Label>();
    const std::string firstText = label->Text();
    Second running;
    for ([[maybe_unused]] auto round : state) running = PlayBestSecond(framework);

    if (label->Text() == firstText) state.SkipWithError("the countdowns stand still");
    state.SetLabel(AtMost(running.MeanFrame - idle.MeanFrame, 0.5, "ms a frame") + ", " +
                   AtMost(running.LongestFrame - idle.MeanFrame, 5, "ms when all tick"));
}
BENCHMARK(ThousandCountdowns)->Iterations(1)->Unit(benchmark::kMillisecond);

// Drawing a text anew is most of what such a picture costs, so the same text must add next to nothing.
void LabelsAreGivenTheTextTheyHave(benchmark::State& state) {
    RunningFramework framework;
    const Template label = Template::Parse("label", R"({"size": [400, 40], "Label": {}, "TextSetter": {}})");
    std::vector<Ref<TextSetter>> setters;
    for (int i = 0; i < 200; ++i) {
        setters.push_back(Instantiate(label, Scene::Current().Root())->Get<TextSetter>());
        setters.back()->Object().SetActive(true);
    }
    framework.Step();
    int number = 0;
    const auto draw = [] { benchmark::DoNotOptimize(Window::Current().Capture()); };
    const auto writeAndDraw = [&] {
        for (const auto& setter : setters) setter->SetText(number);
        draw();
    };
    const auto times = BestTimes(state, {{writeAndDraw}, {writeAndDraw, [&] { ++number; }}, {draw}});
    const double same = times[0], changed = times[1], untouched = times[2];
    ReportBudget(state, 100 * (same - untouched) / (changed - untouched), 10, "% of what new texts add");
}
BENCHMARK(LabelsAreGivenTheTextTheyHave)->Iterations(20)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace Tessane
