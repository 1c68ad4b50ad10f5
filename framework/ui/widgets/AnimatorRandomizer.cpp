/*
 * Moves the animator ahead, at each enabling, by a random time between zero and the template's
 * limit in seconds.
 */
#include "framework/ui/widgets/AnimatorRandomizer.h"

#include "engine/base/Chance.h"
#include "engine/content/Registered.h"
#include "engine/motion/Animator.h"

namespace Tessane {

static const Registered<AnimatorRandomizer> registered;

void AnimatorRandomizer::OnEnable() { _animator->Advance(Chance::Between(0, _randomTimeSeconds)); }

}  // namespace Tessane
