#include "engine/input/QuickTaps.h"

#include "engine/canvas/Display.h"
#include "engine/canvas/Graphic.h"

namespace Engine {

namespace {

constexpr float Fingertip = 40;  // how far apart two taps on one place may lie

// Of real time, in seconds.
constexpr double QuickTap = 0.5;        // from press to press, as for a double click
constexpr double DoubleTap = 0.25;      // whoever expects the next thing there taps no faster
constexpr double LongestRefusal = 0.8;  // of whoever goes on tapping: by then they have seen what they tap on
constexpr double LongestFrame = 0.1;    // one that hangs counts no more, since nothing new is seen meanwhile

}  // namespace

void QuickTaps::PassTime(double seconds) {
    _hasClicked = false;
    _sincePress += std::min(seconds, LongestFrame);
    _last.Age += std::min(seconds, LongestFrame);
}

bool QuickTaps::Press(Vector2 place) {
    // Where the last tap would still press the same, nothing has come to light: whoever missed a button may hurry.
    const Seen* there = Display::Current().FrontMost(_last.Place);
    const bool isSame = there && _last.Pressed && there->Element->Object().IsAtOrBelow(*_last.Pressed);
    const bool isQuick = _sincePress < QuickTap && (place - _last.Place).Length() < Fingertip;
    _sincePress = 0;
    return _counts = !_hasClicked && (isSame || !isQuick || _last.Age >= _last.Refusal);
}

void QuickTaps::NotePressed(Vector2 place, SceneObject* object) {
    if (_counts) _last = {place, object, 0, LongestRefusal};
}

bool QuickTaps::CountsByNow() const { return !_counts && _sincePress >= QuickTap; }

void QuickTaps::NoteChangeOf(const SceneObject& object) {
    if (_last.Pressed && _last.Pressed->IsAtOrBelow(object)) _last.Pressed = nullptr;
}

void QuickTaps::ExpectMoreTaps() { _last.Refusal = std::min(_last.Refusal, DoubleTap); }

}  // namespace Engine
