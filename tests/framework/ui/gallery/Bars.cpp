/*
 * Fills the gallery's section of progress bars and easing curves. On start each bar gets its
 * values, with or without animation, and one plot is built for each easing kind. A plot samples
 * its easing at even steps and draws the curve as dots.
 */
#include "engine/canvas/Image.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "framework/ui/bars/DynamicProgressBarWithThresholds.h"
#include "framework/ui/bars/TweenEasing.h"
#include "framework/ui/lists/Slots.h"

namespace Tessane {
namespace {

TweenEasing SampleOf(EasingType kind) {
    using enum EasingType;
    if (kind == AnimationCurve) return TweenEasing::CreateFromCurve({{{0, 0, 0, 4}, {0.5f, 0.5f}, {1, 1, 4}}});
    // Both range checks rest on the order of the enumerators, so a kind inserted among them may
    // get the wrong sample rate.
    const bool isElastic = kind >= ElasticIn && kind <= ElasticInOut;
    return TweenEasing::CreateSimple(kind, isElastic ? 0.3f : kind >= ExponentialIn ? 10 : 2);
}

class EasingPlot : public Component {
public:
    void Setup(EasingType kind) {
        constexpr int Steps = 48;
        const TweenEasing easing = SampleOf(kind);
        _name->SetText(NameOf(kind));
        // One dot more than steps, so that both ends are drawn: step 0 at time 0 and step 48 at
        // time 1.
        _dots->RebuildSlots(Steps + 1, [&](Image& dot, int step) {
            const float time = static_cast<float>(step) / Steps;
            Placement& place = dot.Object().Placement;
            place.AnchorMin = place.AnchorMax = {time, easing.EasedValue(time)};
        });
    }

private:
    Ref<Label> _name = Field("_name");
    Ref<Slots> _dots = Field("_dots");
};
const Registered<EasingPlot> plot;

class BarsSection : public Component {
    void OnStart() override {
        _plain->SetValue(0.3f);
        _moving->SetupValue(0, /*animate=*/false);
        // Takes two seconds, so a picture after one second catches the bar on its way.
        _moving->SetupValue(1, /*animate=*/true, {}, {}, /*duration=*/2);
        _full->SetupValue(0.8f, 1.2f, /*animate=*/true);
        _segments->Setup(1, 3, 250, {100, 250, 500}, /*animate=*/false);
        // AnimationCurve has to stay the last kind: its number plus one is the count of plots.
        _plots->RebuildSlots(static_cast<int>(EasingType::AnimationCurve) + 1,
                             [](EasingPlot& slot, int kind) { slot.Setup(static_cast<EasingType>(kind)); });
    }

    Ref<ProgressBar> _plain = Field("_plain");
    Ref<DynamicProgressBar> _moving = Field("_moving"), _full = Field("_full");
    Ref<DynamicProgressBarWithThresholds> _segments = Field("_segments");
    Ref<Slots> _plots = Field("_plots");
};
const Registered<BarsSection> section;

}  // namespace
}  // namespace Tessane
