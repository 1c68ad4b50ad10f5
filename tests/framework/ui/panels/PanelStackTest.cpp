/*
 * Checks the pure bookkeeping of the panel stack, without scenes or frames. A stack is written as
 * a string of letters, bottom first, and Open and Close are compared with the stack they leave and
 * the panels they ask to close, show again or replace. The tables are the rules: one row is one
 * start, one request and its outcome.
 */
#include "framework/ui/panels/PanelStack.h"

#include <gtest/gtest.h>

namespace Tessane {
namespace {

// A screen is a letter. Capitals are full-screen, and H and G allow coming back; x has been destroyed.
class PanelStackTest : public testing::Test {
protected:
    PanelStack StackOf(std::string_view letters) {
        // The stack gets pointers into _settings. A std::map does not move its elements when it
        // grows, so they stay valid as long as the fixture lives. A null result marks a panel that
        // no longer exists.
        PanelStack stack([this](PanelType type) -> const PanelSettings* {
            const char letter = Letter(type);
            PanelSettings& settings = _settings[letter];
            settings.IsFullScreen = std::isupper(letter);
            settings.CanBackToThisPanel = letter == 'H' || letter == 'G';
            return letter == 'x' ? nullptr : &settings;
        });
        // Fills the entries directly, so a start may hold orders that Open itself would not
        // produce.
        for (const char letter : letters) stack.Entries.push_back({PanelType{letter}});
        return stack;
    }
    static char Letter(PanelType type) { return static_cast<char>(type); }
    static std::string Letters(const std::vector<PanelType>& types) {
        std::string letters;
        for (const PanelType type : types) letters += Letter(type);
        return letters;
    }
    static std::string Letters(const PanelStack& stack) {
        std::string letters;
        for (const PanelStackData& entry : stack.Entries) letters += Letter(entry.PanelType);
        return letters;
    }

    std::map<char, PanelSettings> _settings;
};

TEST_F(PanelStackTest, Opening) {
    // A popup already in the stack moves to the top as a single entry: "HGGppqq" with p gives
    // "HGGqqp". A full-screen panel closes what is above and including the shown one, from the top
    // down, and a shown one that cannot be returned to leaves the stack: "HSpx" with G gives "HG".
    // Opening the home panel over another screen clears the stack down to it.
    const struct {
        const char* Before;
        char Type;
        bool IsHome;
        const char *After, *Closed;  // null: skipped
        char Replaced;
    } cases[] = {{"", 'H', true, "H", "", 0},
                 {"Hp", 'q', false, "Hpq", "", 0},
                 {"Hpq", 'p', false, "Hqp", "", 0},
                 {"HGGppqq", 'p', false, "HGGqqp", "", 0},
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
        const auto opening = stack.Open({PanelType{c.Type}}, c.IsHome);
        EXPECT_EQ(Letters(stack), c.After);
        ASSERT_EQ(opening.has_value(), c.Closed != nullptr);
        if (!opening) continue;
        EXPECT_EQ(Letters(opening->ToClose), c.Closed);
        // No replaced panel reads as 0, which is also what the table says for none.
        EXPECT_EQ(Letter(opening->Replaced.value_or(PanelType{})), c.Replaced);
    }
}

TEST_F(PanelStackTest, Closing) {
    // Closing takes along what lies above: "HGSp" without S closes p, then S, and shows G again. A
    // screen beneath another full-screen one stays: the same stack asked to close G loses only p,
    // and S is shown again. Of two separate entries of p in "Hpqp" only the upper one goes.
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
        const PanelStack::Closing closing = stack.Close(PanelType{c.Type});
        EXPECT_EQ(Letters(stack), c.After);
        EXPECT_EQ(Letters(closing.ToClose), c.Closed);
        EXPECT_EQ(Letter(closing.ToShowAgain.value_or(PanelStackData()).PanelType), c.ShownAgain);
    }
}

}  // namespace
}  // namespace Tessane
