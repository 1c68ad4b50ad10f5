/*
 * Picks a mount's clips by the rider's gender and by battle, naming the mount's object on each
 * call.
 */
#include "client/hero/figure/MountBehaviour.h"

#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<MountBehaviour> registered;

MountBehaviour::Clips MountBehaviour::GetAnimation(PlayerGender gender, bool isBattle) {
    Object().Name = _name;
    // Any gender but Male gets the female clips.
    if (gender == PlayerGender::Male) return isBattle ? _defaultBattleAnimation : _defaultAnimation;
    return isBattle ? _defaultBattleAnimationFemale : _defaultAnimationFemale;
}

}  // namespace Velmora
