#include "client/hero/editor/HeroViewAnimation.h"

#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<HeroViewAnimation> registered;

void HeroViewAnimation::PlayAnimation(const Tweens& tweens) {
    // The framings of all four kinds are stopped first, so that tweens of two framings do not move
    // the view at once.
    for (const Tweens* framing : {&_normal, &_face, &_faceWithMount, &_mount})
        for (const auto& tween : *framing) tween->Stop();
    for (const auto& tween : tweens) tween->Restart();
}

}  // namespace Velmora
