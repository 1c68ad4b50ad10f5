#pragma once
#include "engine/base/Geometry.h"

namespace Engine {

// What Component::OnPointer gets. An event goes to the front-most element and from there upwards, to the first object
// with a component that takes it; all enabled components of that object get it. Up, Drag, DragEnd and Leave go to
// the object that took the beginning, wherever the pointer is by then. An end always comes: at the latest just before
// the component is disabled.
struct PointerEvent {
    enum class Kind {
        Down,       // of the primary button
        Up,         // also when another object begins a drag
        Click,      // after Up, for what lay under both press and release; never after a drag
        DragBegin,  // the first Drag follows at once, with the same movement: the whole way since the press
        Drag,
        DragEnd,
        Wheel,  // the movement is in notches: positive asks for what lies to the right and above
        Over,   // in each frame, for what a click would now reach
        Leave,  // after the last Over
    };

    Kind What;
    Vector2 Position, Movement;  // in screen space
    bool IsInteractable = true;  // false: it is taken, but does nothing, as below a canvas group that forbids it
};

}  // namespace Engine
