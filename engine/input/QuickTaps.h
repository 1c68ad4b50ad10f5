#pragma once
#include "engine/base/Geometry.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// Keeps players from pressing what they cannot have seen yet. Of two quick taps on one place, the second presses what
// the first did, or a part of it, or nothing; and of two in one frame, only the first counts. Whoever holds on for half
// a second, or goes on tapping a little longer, has seen what is there: then it counts.
class QuickTaps {
public:
    void PassTime(double seconds);                // once a frame, before all else
    bool Press(Vector2 place, SceneObject* hit);  // whether it counts
    void NoteTaker(SceneObject* taker);           // of the press
    bool CountsByNow(SceneObject* below);         // since it is held on, though it did not at first
    void NoteClick() { _hasClicked = true; }
    void NoteDrag();  // the press was no tap

    void NoteChangeOf(const SceneObject& object);  // as Input has them
    void ExpectMoreTapsOn(SceneObject& object) { _last.Next = &object; }

private:
    double _sincePress = 1e9;
    bool _hasClicked = false;  // in this frame: nobody has seen yet what that has changed
    bool _counts = true;
    Ref<SceneObject> _below;  // the finger, while the press does not count
    struct {
        Vector2 Place;
        Ref<SceneObject> Pressed, Next;  // what the player may well tap on from there
        double Age = 0;
    } _last;  // that counted
};

}  // namespace Engine
