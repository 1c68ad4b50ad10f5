/*
 * Shows timers, number texts and a relative time in the gallery. The localization is created on
 * wake, ahead of the timers and texts, and the language changes in the middle of OnStart, so the
 * order of the lines there decides which language a copied text has.
 */
#include "engine/content/Registered.h"
#include "engine/scene/Time.h"
#include "engine/text/Label.h"
#include "engine/text/RichText.h"
#include "framework/ui/texts/GenericTimerBehaviour.h"
#include "framework/ui/texts/TextSetter.h"
#include "framework/ui/texts/TimeFormatter.h"
#include "tests/support/framework/TestLocalization.h"

#include <cmath>

namespace Tessane {
namespace {

std::int64_t Now() { return std::llround(Time::Real()); }

// Fills the labels in the first language, then changes to the second.
class TextsSection : public Component {
    void OnWake() override {
        _localization.emplace();
        // 86400 + 7200 + 180 + 5: 1 day, 2 hours, 3 minutes and 5 seconds, a different number for
        // each unit.
        for (const auto& kind : _kinds) kind->SetTimer(Now, Now() + 93785);
        // Ended 1 minute and 29 seconds ago.
        _belowZero->SetTimer(Now, Now() - 89);
        _ending->SetTimer(Now, Now() + 1,
                          Late([this] { _endingCaption->SetText("GenericTimerBehaviour: hidden after its end"); }));
    }
    void OnStart() override {
        for (const auto& number : _numbers) number->SetText(12500, -7);
        _signs->SetText(EscapeTags("<b>Al</b>"));
        _energy->SetText(12, 50);
        // Has to run before SetLanguage, as it copies the text in the first language.
        _english->SetText(_energy->Object().Get<Label>()->Text());
        _localization->SetLanguage("de");
        _ago->SetText(TimeFormatter::TimeTillNow(Now() - 7500, FindLocalization(), Now));
    }

    std::vector<Ref<TextSetter>> _numbers = Field("_numbers");
    Ref<TextSetter> _energy = Field("_energy"), _signs = Field("_signs");
    Ref<Label> _english = Field("_english"), _ago = Field("_ago"), _endingCaption = Field("_endingCaption");
    std::vector<Ref<GenericTimerBehaviour>> _kinds = Field("_kinds");
    Ref<GenericTimerBehaviour> _belowZero = Field("_belowZero"), _ending = Field("_ending");
    // Empty until OnWake, so the localization does not exist before this section wakes.
    std::optional<TestLocalization> _localization;
};

const Registered<TextsSection> registered;

}  // namespace
}  // namespace Tessane
