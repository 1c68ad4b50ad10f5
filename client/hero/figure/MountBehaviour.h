#pragma once
#include "engine/motion/ClipSet.h"
#include "game/model/player/PlayerGender.h"

namespace Velmora {

// On the root of a mount's template: the clips that are laid over its rider's own. They move the mount too.
class MountBehaviour : public Component {
public:
    using Clips = std::shared_ptr<const ClipSet>;

    // Also gives its object the name by which those clips know it. The clips may be null.
    Clips GetAnimation(PlayerGender gender, bool isBattle);
    Clips GetDefaultAnimation(PlayerGender gender) { return GetAnimation(gender, /*isBattle=*/false); }
    Clips GetDefaultBattleAnimation(PlayerGender gender) { return GetAnimation(gender, /*isBattle=*/true); }

private:
    std::string _name = Field("_name");
    Clips _defaultAnimation = Field("_defaultAnimation"), _defaultBattleAnimation = Field("_defaultBattleAnimation");
    Clips _defaultAnimationFemale = Field("_defaultAnimationFemale");
    Clips _defaultBattleAnimationFemale = Field("_defaultBattleAnimationFemale");
};

}  // namespace Velmora
