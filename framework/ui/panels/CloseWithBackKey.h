#pragma once
#include "engine/scene/Component.h"

namespace Tessane {

// On a small list, a menu or a hint that opens within a screen, on what is in sight only while it is open. The back key
// closes it then, and only the next one the screen.
//
//     { "name": "Menu", "active": false, "CloseWithBackKey": { "_onClose": "MenuIsOpen.SetState(0)" } }
class CloseWithBackKey : public Component {
public:
    static bool CloseFrontMost(SceneObject& screen);  // false: none is open

private:
    Event<> _onClose = Field("_onClose");
};

}  // namespace Tessane
