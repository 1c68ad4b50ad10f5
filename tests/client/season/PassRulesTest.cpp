/*
 * Checks the arithmetic behind the season pass bar and its short preview with plain numbers,
 * without game data or a scene.
 */
#include "client/season/pass/PassRules.h"

#include <gmock/gmock.h>

namespace Velmora {
namespace {

using namespace testing;

// Each row's segment reaches halfway to its neighbours. With tiers at 100, 200 and 300 the lead
// covers 0 to 50 and the third row starts at 250, so 275 points fill a quarter of it. The last
// segment stops at its middle.
TEST(PassRulesTest, TheBarMeetsEachTierInTheMiddleOfItsRow) {
    const struct {
        std::vector<int> Tiers;
        int Points;
        std::vector<float> Fills;  // the lead first
    } cases[] = {{{100, 200, 300}, 0, {0, 0, 0, 0}},      {{100, 200, 300}, 25, {0.5, 0, 0, 0}},
                 {{100, 200, 300}, 100, {1, 0.5, 0, 0}},  {{100, 200, 300}, 150, {1, 1, 0, 0}},
                 {{100, 200, 300}, 275, {1, 1, 1, 0.25}}, {{100, 200, 300}, 300, {1, 1, 1, 0.5}},
                 {{100, 200, 300}, 9999, {1, 1, 1, 0.5}}, {{0, 0, 0}, 5, {1, 0.5, 0.5, 0.5}},
                 {{100, 100, 100}, -5, {0, 0, 0, 0}},     {{}, 0, {0}}};
    for (const auto& c : cases) {
        std::vector<float> fills{LeadFill(c.Tiers, c.Points)};
        for (int index = 0; index < std::ssize(c.Tiers); ++index)
            fills.push_back(SegmentFill(c.Tiers, index, c.Points));
        EXPECT_EQ(fills, c.Fills) << c.Points;
    }
}

// A window is a first index and a count. At 1200 points the next tier is index 3, so three tiers
// start at 1. Without points the last three are shown.
TEST(PassRulesTest, ThePreviewEndsWithTheNextTierToReach) {
    const std::vector<int> tiers{400, 800, 1200, 1600};
    const struct {
        std::optional<int> Points;
        TierWindow Expected;
    } cases[] = {{100, {0, 3}}, {400, {0, 2}}, {1000, {0, 3}}, {1200, {1, 3}}, {2000, {1, 3}}, {std::nullopt, {1, 3}}};
    for (const auto& c : cases) EXPECT_EQ(PreviewWindow(tiers, c.Points, 3), c.Expected) << c.Points.value_or(-1);
    EXPECT_EQ(PreviewWindow(tiers, 0, 9), (TierWindow{0, 4}));
    EXPECT_EQ(PreviewWindow({}, 0, 3), TierWindow());
}

}  // namespace
}  // namespace Velmora
