#include "framework/ui/texts/TextSetter.h"

#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "framework/core/Services.h"
#include "framework/core/utils/StringExtensions.h"
#include "framework/ui/ILocalization.h"

#include <algorithm>
#include <fmt/format.h>

namespace Tessane {

static const Registered<TextSetter> registered{{"DEBUG_SetDefaultText", &TextSetter::DEBUG_SetDefaultText}};

namespace {

// Not only "{0}": a translation may pad a value, or do without the first one.
bool TakesValues(std::string_view format) {
    const auto beginsPlace = [](char first, char second) { return first == '{' && second >= '0' && second <= '9'; };
    return format.empty() || std::ranges::adjacent_find(format, beginsPlace) != format.end();
}

}  // namespace

void TextSetter::OnWake() {
    FollowLanguage();
    Listen<LocalizationChangedEvent>(&TextSetter::FollowLanguage);
}

void TextSetter::Setup(std::string_view translationTag, std::string_view textFormat) {
    _translationTag = translationTag;
    _textFormat = textFormat;
    if (const ILocalization* localization = FindLocalization(); localization && IsTagValid())
        _textFormat = localization->TryTranslate(_translationTag).value_or(_textFormat);
}

void TextSetter::DEBUG_SetDefaultText() { _label->SetText(_textFormat); }

void TextSetter::FollowLanguage() {
    if (IsTagValid()) {
        const ILocalization* localization = FindLocalization();
        _textFormat = localization ? localization->TryTranslate(_translationTag).value_or(_textFormat) : "";
    }
    if (!TakesValues(_textFormat)) {
        _label->SetText(_textFormat);
        _parameters.clear();
    } else if (!_parameters.empty()) {
        Write();
    } else if (_textFormat.empty() && IsTagValid() && FindLocalization() && _label->Text().empty()) {
        _label->SetText(_translationTag);  // it has no translation, and a tag tells more than a blank button
    }
}

void TextSetter::Write(std::initializer_list<TextValue> parameters) {
    _parameters = parameters;
    Write();
}

void TextSetter::Write() {
    std::vector<std::string> texts;
    for (const TextValue& parameter : _parameters) texts.push_back(parameter.Render(_formatting));
    _label->SetText(Fill(texts));
}

std::string TextSetter::Fill(const std::vector<std::string>& texts) const {
    if (_textFormat.empty()) return fmt::to_string(fmt::join(texts, " "));
    if (const auto filled = StringExtensions::TryFormat(_textFormat, texts)) return *filled;

    const std::string failure = StringExtensions::SafeFormat(_textFormat, texts);
    Services::Log().Error("Error while formatting text.",
                          {"Exception: " + failure.substr(0, failure.find('\n')), "Format: " + _textFormat,
                           "Text tag: " + _translationTag, fmt::format("Parameters count: {}", texts.size())},
                          this);
    return _textFormat;
}

}  // namespace Tessane
