#pragma once

namespace Engine {

// The keys that have a meaning of their own. Escape is the back key. What is written arrives as text, not as keys.
// LeftOfOne is the key in that place, whatever the keyboard has printed on it.
enum class Key { Escape, Enter, Tab, Backspace, Delete, Left, Right, Up, Down, Home, End, LeftOfOne, A, C, V, X };

struct KeyEvent {
    Key What;
    bool Shift = false, Control = false;
    bool IsRepeat = false;  // the key is being held
};

}  // namespace Engine
