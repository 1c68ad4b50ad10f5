#pragma once
#include "engine/scene/Component.h"

namespace Engine {

// Cuts off what lies outside its object's rectangle, on that object and below it, for the eye and for the pointer.
// The cut is always upright.
class Clipper : public Component {
public:
    void Affect(Visual& visual) const override;
};

}  // namespace Engine
