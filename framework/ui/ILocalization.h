// Texts in the player's language. The game registers the service under this type:
//
//     localization->Translate("T_LEVEL_OF", name, 12)   // "{0} is level {1}"
#pragma once
#include "engine/base/Namespaces.h"

#include <charconv>
#include <optional>
#include <string>
#include <vector>

namespace Tessane {

// Raised on the events hub when the player's language changes.
struct LocalizationChangedEvent {
    std::string Language;
};

// Arguments are numbers and texts, or one list of texts. A text that they cannot fill comes back unfilled.
class ILocalization {
public:
    virtual ~ILocalization() = default;

    template <class... Args>  // the tag itself if it has no text
    std::string Translate(std::string_view tag, const Args&... args) const {
        return TryTranslate(tag, args...).value_or(std::string(tag));
    }
    template <class... Args>
    std::optional<std::string> TryTranslate(std::string_view tag, const Args&... args) const {
        return TryTranslate(tag, std::vector<std::string>{AsText(args)...});
    }
    std::optional<std::string> TryTranslate(std::string_view tag, const std::vector<std::string>& args) const;

    // For a tag that anybody may have made up, such as one in the chat: it is not reported when it has no text.
    std::string TranslateForeign(std::string_view tag) const {
        return FindText(tag) ? Translate(tag) : std::string(tag);
    }

protected:
    virtual std::optional<std::string> FindText(std::string_view tag) const = 0;  // with its placeholders
    virtual void ReportMissing(std::string_view) const {}                         // a tag without a text

private:
    template <class T>
    static std::string AsText(const T& value) {
        if constexpr (std::is_arithmetic_v<T>) {
            char digits[32];
            return {digits, std::to_chars(digits, std::end(digits), value).ptr};
        } else {
            return std::string(value);
        }
    }
};

const ILocalization* FindLocalization();  // the registered service, or null; don't keep the answer

char DecimalPoint();                               // of the player's language, whatever the device speaks
std::string WithDecimalPoint(std::string number);  // "3.5" as the player's language writes it

}  // namespace Tessane
