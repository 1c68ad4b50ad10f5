#include "engine/motion/Curve.h"

#include "engine/content/Registered.h"
#include "tests/support/engine/EngineTest.h"

namespace Engine {
namespace {

struct CurveHolder : Component {
    Curve Shape = Field("_curve", Curve::EaseInOut());
};
const Registered<CurveHolder> registered;

using Curves = EngineTest;

TEST_F(Curves, GoThroughTheirKeysAtTheirSlopes) {
    const struct {
        std::string Fields;
        float Time, Expected;
    } cases[] = {{"", 0.25f, 0.15625f},
                 {R"("_curve": [])", 0.3f, 0.3f},
                 {R"("_curve": [[0, 0, 2], [2, 4, 2]])", 0.5f, 1},            // a straight line
                 {R"("_curve": [[3, 9, 6, 0], [1, 1, 0, 2]])", 1.5f, 2.25f},  // a parabola, keys out of order
                 {R"("_curve": [[0, 0], [1, 5], [1, 7], [2, 7]])", 1, 7},     // a step
                 {R"("_curve": [[1, 3, 1], [2, 4, 1]])", 0, 3},
                 {R"("_curve": [[1, 3, 1], [2, 4, 1]])", 9, 4}};
    for (const auto& c : cases)
        EXPECT_FLOAT_EQ(Show(R"({ "CurveHolder": {)" + c.Fields + "} }").Get<CurveHolder>()->Shape(c.Time), c.Expected)
            << c.Fields;

    Show(R"({ "CurveHolder": { "_curve": [[1]] } })");
    EXPECT_THAT(Problems(), testing::ElementsAre(testing::HasSubstr("a key is")));
}

}  // namespace
}  // namespace Engine
