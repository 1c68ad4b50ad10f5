#include "framework/ui/panels/PanelStack.h"

#include <gtest/gtest.h>

namespace Tessane {
namespace {

// A screen is a letter. Capitals are full-screen, and H and G allow coming back; x has been destroyed.
class PanelStackTest : public testing::Test {
protected:
    PanelStack StackOf(std::string_view letters) {
        PanelStack stack([this](int type) -> const PanelSettings* {
            PanelSettings& settings = _settings[type];
            settings.IsFullScreen = std::isupper(type);
            settings.CanBackToThisPanel = type == 'H' || type == 'G';
            return type == 'x' ? nullptr : &settings;
        });
        for (const char letter : letters) stack.Entries.push_back({letter});
        return stack;
    }
    static std::string Letters(const std::vector<int>& types) { return {types.begin(), types.end()}; }
    static std::string Letters(const PanelStack& stack) {
        std::string letters;
        for (const PanelStackData& entry : stack.Entries) letters += static_cast<char>(entry.PanelType);
        return letters;
    }

    std::map<int, PanelSettings> _settings;
};

TEST_F(PanelStackTest, Opening) {
    const struct {
        const char* Before;
        char Type;
        bool IsHome;
        const char *After, *Closed;  // null: skipped
        char Replaced;
    } cases[] = {{"", 'H', true, "H", "", 0},
                 {"Hp", 'q', false, "Hpq", "", 0},
                 {"Hpq", 'p', false, "Hpqp", "", 0},
                 {"Hp", 'p', false, "Hp", nullptr, 0},
                 {"Hpq", 'H', true, "Hpq", nullptr, 0},
                 {"HSpx", 'G', false, "HG", "pSH", 'S'},
                 {"HGp", 'S', false, "HGS", "pGH", 'G'},
                 {"HGS", 'G', false, "HGG", "SH", 'S'},
                 {"HGp", 'H', true, "H", "pG", 'G'},
                 {"HG", 'H', false, "HGH", "G", 'G'}};
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.Before) + " + " + c.Type);
        PanelStack stack = StackOf(c.Before);
        const auto opening = stack.Open({c.Type}, c.IsHome);
        EXPECT_EQ(Letters(stack), c.After);
        ASSERT_EQ(opening.has_value(), c.Closed != nullptr);
        if (!opening) continue;
        EXPECT_EQ(Letters(opening->ToClose), c.Closed);
        EXPECT_EQ(opening->Replaced.value_or(0), c.Replaced);
    }
}

TEST_F(PanelStackTest, Closing) {
    const struct {
        const char* Before;
        char Type;
        const char *After, *Closed;
        char ShownAgain;
    } cases[] = {{"Hpq", 'q', "Hp", "q", 0},     {"Hpxq", 'p', "H", "qp", 0},  {"Hpqp", 'p', "Hpq", "p", 0},
                 {"HGSp", 'S', "HG", "pS", 'G'}, {"HGG", 'G', "H", "GG", 'H'}, {"HGSp", 'G', "HGS", "p", 'S'},
                 {"Sp", 'S', "", "pS", 0},       {"Hpp", 'p', "H", "pp", 0}};
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.Before) + " - " + c.Type);
        PanelStack stack = StackOf(c.Before);
        const PanelStack::Closing closing = stack.Close(c.Type);
        EXPECT_EQ(Letters(stack), c.After);
        EXPECT_EQ(Letters(closing.ToClose), c.Closed);
        EXPECT_EQ(closing.ToShowAgain.value_or(PanelStackData()).PanelType, c.ShownAgain);
    }
}

}  // namespace
}  // namespace Tessane
