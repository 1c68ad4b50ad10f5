/*
 * Serves English and German texts from a map in memory. The constructor fills the map before it
 * registers the object as the localisation service, and FindText looks at the current language on
 * every call, so SetLanguage has no texts to reload.
 */
#include "tests/support/framework/TestLocalization.h"

#include "framework/core/ServiceLocator.h"

namespace Tessane {

TestLocalization::TestLocalization() {
    Add("GENERIC_DAYS_FORMAT", "{0}d", "{0} T.");
    Add("GENERIC_HOURS_FORMAT", "{0}h", "{0} Std.");
    Add("GENERIC_MINUTES_FORMAT", "{0}m", "{0} Min.");
    Add("GENERIC_SECONDS_FORMAT", "{0}s", "{0} Sek.");
    Add("GENERIC_DECIMAL_POINT", ".", ",");
    Add("T_YEARS", "{0} years", "{0} Jahren");
    Add("T_YEAR", "a year", "einem Jahr");
    Add("T_MONTHS", "{0} months", "{0} Monaten");
    Add("T_MONTH", "a month", "einem Monat");
    Add("T_DAYS", "{0} days", "{0} Tagen");
    Add("T_DAY", "a day", "einem Tag");
    Add("T_HOURS", "{0} hours", "{0} Stunden");
    Add("T_HOUR", "an hour", "einer Stunde");
    Add("T_MINUTES", "{0} minutes", "{0} Minuten");
    Add("T_MINUTE", "a minute", "einer Minute");
    Add("T_NOW", "now", "jetzt");
    Add("T_AGO", "ago", "vor {0}");
    Add("T_PLAY", "Play", "Spielen");
    Add("T_ENERGY", "Energy: {0} of {1}", "Energie: {0} von {1}");
    Services::Core()->AddService<ILocalization>(this);
}

void TestLocalization::Add(const std::string& tag, std::string english, std::string german) {
    // Adding a known tag replaces both of its texts, so leaving out the German one clears it.
    _texts[tag] = {std::move(english), std::move(german)};
}

void TestLocalization::SetLanguage(const std::string& language) {
    // Set before the event is raised, so that a listener asking for a text at once gets the new
    // language.
    _language = language;
    Services::Core()->EventsHub.Rise(LocalizationChangedEvent{language});
}

std::optional<std::string> TestLocalization::FindText(std::string_view tag) const {
    const auto found = _texts.find(tag);
    if (found == _texts.end()) return std::nullopt;
    // Any language other than "de" gets the English text.
    const std::string& text = _language == "de" ? found->second.German : found->second.English;
    // There is no fallback to English: after Add("X", "a"), "X" has no text in "de".
    return text.empty() ? std::nullopt : std::optional(text);
}

}  // namespace Tessane
