/*
 * Checks how ILocalization puts arguments into numbered placeholders, and what it gives back for a
 * tag without a text, against a stub that knows the single tag T_HAS.
 */
#include "framework/ui/ILocalization.h"

#include <gtest/gtest.h>

namespace Tessane {
namespace {

class OneText : public ILocalization {
    std::optional<std::string> FindText(std::string_view tag) const override {
        if (tag != "T_HAS") return std::nullopt;
        return "{0} has {1}";
    }
};

TEST(ILocalizationTest, FillsWhatItCan) {
    const OneText texts;
    EXPECT_EQ(texts.Translate("T_HAS", "Ann", -5'000'000'000), "Ann has -5000000000");
    EXPECT_EQ(texts.Translate("T_HAS", std::string("Ann"), 0.1f), "Ann has 0.1");
    EXPECT_EQ(texts.Translate("T_HAS", std::vector<std::string>{"Ann", "none"}), "Ann has none");
    // One argument for two placeholders leaves the whole text unfilled, not half filled.
    EXPECT_EQ(texts.TryTranslate("T_HAS", "Ann"), "{0} has {1}");
    EXPECT_EQ(texts.Translate("T_OTHER", 1), "T_OTHER");
    EXPECT_EQ(texts.TryTranslate("T_OTHER"), std::nullopt);
}

}  // namespace
}  // namespace Tessane
