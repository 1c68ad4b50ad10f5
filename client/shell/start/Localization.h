#pragma once
#include "engine/scene/Owner.h"
#include "framework/core/log/ILogger.h"
#include "framework/ui/ILocalization.h"

#include <functional>
#include <map>

namespace Velmora {

// The game's texts; registered as ILocalization. The first that is not empty counts: the server's in the player's
// language, our own (content/vl_translations.json) in that language, the server's in English, our own in English.
// Texts that the server sends later, and a change of language, count at once. Main thread only.
class Localization final : public Owner, public ILocalization {
public:
    static constexpr const char* FILE = "vl_translations";
    static constexpr const char* DEFAULT_LANG = "en";

    Localization();
    void Initialize(const ILogger& logger);  // from here on a tag without a text is a Warning

    void SetTestMode(bool isOn) { _testMode = isOn; }  // every tag reads "###"

    // Translates each "{{TAG}}" in a text of the server.
    static std::string ReplaceServerTags(std::string_view message);

    // For a TextSetter, which then follows a change of language.
    static std::function<std::string()> ServerText(std::string message);

private:
    using Texts = std::map<std::string, std::string>;  // by language

    std::optional<std::string> FindText(std::string_view tag) const override;
    void ReportMissing(std::string_view tag) const override;
    std::optional<std::string> FindTextIn(const std::string& language, const std::string& tag) const;

    bool _testMode = false;
    std::map<std::string, Texts> _local;
    LoggerWrapper _logger;
};

}  // namespace Velmora
