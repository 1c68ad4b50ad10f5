#include "framework/ui/widgets/AnimatorRandomizer.h"

#include "engine/content/Registered.h"
#include "engine/motion/Animator.h"

#include <random>

namespace Tessane {

static const Registered<AnimatorRandomizer> registered;

void AnimatorRandomizer::OnEnable() {
    std::random_device random;
    _animator->Advance(std::uniform_real_distribution()(random) * _randomTimeSeconds);
}

}  // namespace Tessane
