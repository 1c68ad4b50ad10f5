/*
 * Finds the text for a tag in two places: the strings that the server sent, and a table of our own
 * that the constructor loads once. The language and the server's strings are read anew at each
 * lookup, so nothing has to be refreshed when they change. Messages from the server go through
 * ReplaceServerTags, which swaps their placeholders for such texts by way of the registered
 * localization.
 */
#include "client/shell/start/Localization.h"

#include "client/shell/GameServices.h"
#include "engine/content/Resources.h"
#include "framework/core/utils/Json.h"
#include "game/model/DataProvider.h"
#include "game/model/Root.h"
#include "game/runtime/LocalDataManager.h"

#include <boost/algorithm/string/case_conv.hpp>
#include <fmt/format.h>

namespace Velmora {

namespace {

constexpr std::string_view TagOpening = "{{", TagClosing = "}}";
// Any other character between the braces, even a space, makes the placeholder ordinary text.
constexpr std::string_view TagCharacters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";

// Languages are compared letter by letter, so the keys of the table must be in lower case: "DE" is
// looked up as "de". The classic locale keeps the device's own case rules out of it.
std::string PreferredLanguage() {
    const auto localData = GameServices::TryGetService<LocalDataManager>();
    return localData ? boost::to_lower_copy(localData->PreferredLanguage.Get(), std::locale::classic()) : "";
}

// The tag of the placeholder with which the text begins; empty when it begins with none.
std::string_view LeadingServerTag(std::string_view text) {
    if (!text.starts_with(TagOpening)) return {};
    text.remove_prefix(TagOpening.size());
    // In "{{GOLD}} x" the tag is GOLD, as "}}" follows it. In "{{GOLD" it takes all that is left,
    // and the test for the closing braces then fails.
    const std::string_view tag = text.substr(0, text.find_first_not_of(TagCharacters));
    return text.substr(tag.size()).starts_with(TagClosing) ? tag : std::string_view();
}

}  // namespace

Localization::Localization() {
    const auto table = Json::Deserialize<Json::Map>(Resources::Current().LoadText(FILE).value_or(""));
    if (!table) {
        Services::Log().Warning("Serialized translations are null!");
        return;
    }
    for (const auto& [tag, row] : *table) {
        const auto* texts = row.As<Json::Map>();
        // A row or value of the wrong kind is left out alone; the rest of the table still loads.
        if (!texts) continue;
        for (const auto& [language, value] : *texts)
            if (const auto* text = value.As<std::string>()) _local[tag][language] = *text;
    }
}

void Localization::Initialize(const ILogger& logger) {
    _logger = logger.GetWrapper("LOCALIZATION");
    _logger.Info(
        fmt::format("current lang: {}\ndevice lang: {}", PreferredLanguage(), LocalDataManager::GetDefaultLanguage()));
}

std::string Localization::ReplaceServerTags(std::string_view message) {
    const ILocalization* localization = FindLocalization();
    std::string result;
    while (!message.empty()) {
        const std::string_view tag = LeadingServerTag(message);
        // Copying one character and looking again finds a placeholder behind a stray brace:
        // "{{{A}}" becomes "{" and then the text for A.
        if (tag.empty()) {
            result += message.front();
            message.remove_prefix(1);
        } else {
            // Without a localization the bare tag remains. The text goes straight into the result,
            // so placeholders inside a translation are not replaced in turn.
            result += localization ? localization->TranslateForeign(tag) : std::string(tag);
            message.remove_prefix(TagOpening.size() + tag.size() + TagClosing.size());
        }
    }
    return result;
}

std::function<std::string()> Localization::ServerText(std::string message) {
    return [message = std::move(message)] { return ReplaceServerTags(message); };
}

std::optional<std::string> Localization::FindText(std::string_view tag) const {
    // Tested before the test mode, so that an empty tag counts as missing there too.
    if (tag.empty()) return std::nullopt;
    if (_testMode) return "###";
    // The language is the outer choice and the source the inner one: our own German text wins over
    // the server's English one.
    for (const std::string& language : {PreferredLanguage(), std::string(DEFAULT_LANG)})
        if (auto text = FindTextIn(language, std::string(tag))) return text;
    return std::nullopt;
}

void Localization::ReportMissing(std::string_view tag) const {
    _logger.Warning(tag.empty() ? "No translation tag set" : fmt::format("There is no translation for tag: {}", tag));
}

// An empty text counts as missing in both sources, so the search goes on to the next.
std::optional<std::string> Localization::FindTextIn(const std::string& language, const std::string& tag) const {
    if (const auto provider = GameServices::TryGetService<DataProvider>())
        if (auto text = provider->Data->StaticClientStrings.Get(language, tag); text && !text->empty()) return text;

    const auto texts = _local.find(tag);
    if (texts == _local.end()) return std::nullopt;
    const auto text = texts->second.find(language);
    return text == texts->second.end() || text->second.empty() ? std::nullopt : std::optional(text->second);
}

}  // namespace Velmora
