#pragma once
#include "engine/scene/Component.h"

namespace Velmora {

// Lets a tween end one screen away, however large the screen is.
class TweenScreenPositioner : public Component {
public:
    void SetEndValueOnRight() { EndAt({1, 0}); }
    void SetEndValueOnLeft() { EndAt({-1, 0}); }
    void SetEndValueOnTop() { EndAt({0, 1}); }
    void SetEndValueOnBottom() { EndAt({0, -1}); }

private:
    void EndAt(Vector2 direction);

    Ref<TweenAnimation> _animation = Field("_animation", Optional);
};

}  // namespace Velmora
