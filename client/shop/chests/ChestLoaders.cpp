#include "client/shop/chests/ChestLoaders.h"

#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<Chest> stillModel;
static const Registered<AnimatedChest> animatedModel{{"OpeningChest", &AnimatedChest::OpeningChest},
                                                     {"ShowRewards", &AnimatedChest::ShowRewards}};
static const Registered<ChestLoader> stillLoader;
static const Registered<AnimatedChestLoader> animatedLoader;

void AnimatedChest::StartOpenClip(Animator& animator, bool isMultiple) {
    animator.ResetTrigger("open");
    animator.SetBool("isMultiple", isMultiple);
    animator.SetTrigger("open");
}

}  // namespace Velmora
