#include "engine/base/Files.h"
#include "engine/canvas/Window.h"
#include "localserver/world/PlayedWorld.h"
#include "tests/support/client/RandomPlayer.h"

namespace Velmora {
namespace {

using namespace testing;

// Every few frames the picture that came from changes is compared with the same one painted whole.
class PaintingTest : public RandomPlayer, public WithParamInterface<const char*> {
protected:
    PaintingTest() : RandomPlayer(GetParam(), 1, Server::PlayedWorld(GetParam())) {}

    void Step() override {
        constexpr int FewFrames = 10;
        RandomPlayer::Step();
        if (++_frames % FewFrames != 0 || HasFailure()) return;
        const Pixels picture = Window::Current().Capture();
        Window::Current().Expose();
        const Pixels whole = Window::Current().Capture();
        if (picture == whole) return;
        SavePng(picture, Engine::ProgramFolder() / "painted-changes.png");
        SavePng(whole, Engine::ProgramFolder() / "painted-whole.png");
        ADD_FAILURE() << "frame " << _frames << ", " << LastDeeds();
    }

    int _frames = 0;
};

TEST_P(PaintingTest, ChangesAloneGiveTheWholePicture) {
    _server.Control("tutorial 999");
    Walk(60);
    EXPECT_GT(_frames, 300);
}

INSTANTIATE_TEST_SUITE_P(Products, PaintingTest, Values("velmora", "kestrow"));

}  // namespace
}  // namespace Velmora
