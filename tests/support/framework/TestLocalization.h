#pragma once
#include "engine/scene/Owner.h"
#include "framework/ui/ILocalization.h"

#include <map>

namespace Tessane {

// The localisation service of a FrameworkTest, for as long as it lives: `TestLocalization _localization;`.
// It speaks "en", at first, and "de". It knows the time texts, "T_PLAY" and "T_ENERGY" ("Energy: {0} of {1}").
class TestLocalization : public Owner, public ILocalization {
public:
    TestLocalization();

    void Add(const std::string& tag, std::string english, std::string german = {});  // empty: it has no text there
    void SetLanguage(const std::string& language);                                   // labels follow in the next frame

private:
    struct Texts {
        std::string English, German;
    };

    std::optional<std::string> FindText(std::string_view tag) const override;

    std::map<std::string, Texts, std::less<>> _texts;
    std::string _language = "en";
};

}  // namespace Tessane
