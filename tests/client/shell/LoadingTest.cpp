// From the first frame to the home screen, in the real scene.
#include "tests/support/client/ShellTest.h"

namespace Velmora {
namespace {

using LoadingTest = ShellTest;

TEST_F(LoadingTest, APlayerGetsIn) {
    GoHome();
    EXPECT_TRUE(IsShown("Canvas/Panels"));
}

}  // namespace
}  // namespace Velmora
