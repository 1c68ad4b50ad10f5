#pragma once
#include "engine/scene/Component.h"

namespace Tessane {

// Lets the back key close a small list, a menu or a hint that opens within a screen. Only the next press closes the
// screen. It sits on an object that is switched on only while the list, menu or hint is open.
//
//     { "name": "Menu", "active": false, "CloseWithBackKey": { "_onClose": "MenuIsOpen.SetState(0)" } }
class CloseWithBackKey : public Component {
public:
    static bool CloseFrontMost(SceneObject& screen);  // false: none is open

private:
    Event<> _onClose = Field("_onClose");
};

}  // namespace Tessane
