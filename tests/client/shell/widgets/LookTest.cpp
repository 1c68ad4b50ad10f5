#include "engine/content/Template.h"
#include "framework/ui/bars/DynamicProgressBar.h"
#include "tests/support/client/ShellTest.h"

namespace Velmora {
namespace {

class LookTest : public ShellTest, public testing::WithParamInterface<std::string> {
protected:
    LookTest() : ShellTest(GetParam()) {}
};

TEST_P(LookTest, TheSharedWidgetsWearTheProductsAccent) {
    Step();
    Show(R"({"use": "Look"})").GetBelow<DynamicProgressBar>()->SetupValue(0.6f, false);
    const Pixels picture = TakePicture(_product + "-look");
    for (const Vector2 barAndButton : {Vector2{-100, -96}, {40, -224}}) {
        const Pixel accent = PixelAt(picture, barAndButton);
        EXPECT_EQ(accent.R > accent.B, _product == "velmora");
    }
}

INSTANTIATE_TEST_SUITE_P(Products, LookTest, testing::Values("velmora", "kestrow"));

}  // namespace
}  // namespace Velmora
