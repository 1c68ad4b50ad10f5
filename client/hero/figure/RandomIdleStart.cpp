/*
 * Moves an animator on by a random time, but only while its base layer plays one of the listed
 * clips.
 */
#include "client/hero/figure/RandomIdleStart.h"

#include "engine/base/Chance.h"
#include "engine/motion/Animator.h"

namespace Velmora {

void RandomIdleStart::ApplyTo(Animator& animator) const {
    if (std::ranges::count(_randomizeAnimationNames, animator.CurrentClip(_baseLayerName)) == 0) return;
    animator.Advance(Chance::Between(0, _animationRandomizeValue));
}

}  // namespace Velmora
