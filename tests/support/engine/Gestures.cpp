#include "tests/support/engine/EngineTest.h"

namespace Engine {

namespace {

// What was set up since the last frame can be hit as well.
Input& InputOnFreshPicture() {
    Display::Current().Compose(Scene::Current().Root());
    return Input::Current();
}

}  // namespace

void EngineTest::Press(Vector2 point) {
    InputOnFreshPicture().QueuePress(point);
    Step();
}

void EngineTest::MovePointer(Vector2 to, int frames) {
    const Vector2 from = InputOnFreshPicture().PointerPosition();
    for (int frame = 1; frame <= frames; ++frame) {
        Input::Current().QueueMove(Lerp(from, to, static_cast<float>(frame) / static_cast<float>(frames)));
        Step();
    }
}

void EngineTest::Release() {
    Input& input = InputOnFreshPicture();
    input.QueueRelease(input.PointerPosition());
    input.QueueLeave();
    Step();
}

void EngineTest::Tap(Vector2 point) {
    Input& input = InputOnFreshPicture();
    input.QueuePress(point);
    input.QueueRelease(point);
    input.QueueLeave();
    Step();
}

void EngineTest::Tap(const SceneObject& object) {
    LayOutNow(Root());
    Tap(object.WorldBounds().Center());
}

void EngineTest::Drag(Vector2 from, Vector2 to, int frames) {
    Press(from);
    MovePointer(to, frames);
    Release();
}

void EngineTest::TurnWheel(Vector2 point, Vector2 notches) {
    Input& input = InputOnFreshPicture();
    input.QueueMove(point);
    input.QueueWheel(notches);
    Step();
}

void EngineTest::PressKey(KeyEvent event) {
    Input::Current().QueueKey(event);
    Step();
}

void EngineTest::Type(std::string text) {
    Input::Current().QueueText(std::move(text));
    Step();
}

}  // namespace Engine
