#pragma once
#include "client/hero/figure/AvatarEmotion.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

namespace Bridge {
class FighterLog;
}
class HeroAvatar;
class UserAvatar;

// One of the owners of a line.
class BattleLineHeroSlot : public Component {
public:
    void Setup(const Bridge::FighterLog* fighter, AvatarEmotion emotion);  // hidden without one

private:
    Ref<HeroAvatar> _heroAvatar = Field("_heroAvatar");
    Ref<UserAvatar> _userAvatar = Field("_userAvatar");
    Ref<MultiSwitch> _isMeSwitch = Field("_isMeSwitch", Optional);
};

}  // namespace Velmora
