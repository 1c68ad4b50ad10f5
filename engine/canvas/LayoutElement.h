#pragma once
#include "engine/scene/Component.h"

namespace Engine {

// Tells the layout group above how large its object is to be, whatever the object's other components prefer.
class LayoutElement : public Component {
public:
    Vector2 Preferred = Field("_preferredSize", Vector2{-1, -1});  // negative: no wish on that axis
    Vector2 Min = Field("_minSize");
    bool IgnoresLayout = Field("_ignoresLayout", false);  // the group neither places the object nor counts it
};

}  // namespace Engine
