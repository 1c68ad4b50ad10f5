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

bool Finds(Vector2 place, const Ref<SceneObject>& object) {
    const Seen* there = Display::Current().FrontMost(place);
    return there && object && there->Element->Object().IsAtOrBelow(*object);
}

}  // namespace

void QuickTaps::PassTime(double seconds) {
    _hasClicked = false;
    _sincePress += std::min(seconds, LongestFrame);
    _last.Age += std::min(seconds, LongestFrame);
}

bool QuickTaps::Press(Vector2 place, SceneObject* hit) {
    const bool isQuick = std::exchange(_sincePress, 0) < QuickTap && _last.Age < LongestRefusal;
    const bool isElsewhere = (place - _last.Place).Length() >= Fingertip;
    // Where the last tap would still press the same, nothing has come to light: whoever missed a button may hurry.
    const bool isSame = Finds(_last.Place, _last.Pressed);
    const bool isExpected = _last.Age >= DoubleTap && Finds(place, _last.Next);
    _counts = !_hasClicked && (!isQuick || isElsewhere || isSame || isExpected);
    if (_counts) _last = {place, hit, {}};
    _below = hit;
    return _counts;
}

void QuickTaps::NoteTaker(SceneObject* taker) {
    if (_counts && _last.Pressed) _last.Pressed = taker;  // unless the press itself has changed it
}

bool QuickTaps::CountsByNow(SceneObject* below) {
    if (_counts) return false;
    if (std::exchange(_below, below) != below) _sincePress = 0;  // nobody has seen yet what has come there
    return _sincePress >= QuickTap;
}

void QuickTaps::NoteChangeOf(const SceneObject& object) {
    if (_last.Pressed && _last.Pressed->IsAtOrBelow(object)) _last.Pressed = nullptr;
}

void QuickTaps::NoteDrag() { _last.Age = LongestRefusal; }

}  // namespace Engine
