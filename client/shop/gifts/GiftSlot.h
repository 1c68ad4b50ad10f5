#pragma once
#include "client/shop/gifts/AwardSlot.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Tessane {
class GenericTimerBehaviour;
}

namespace Velmora {

namespace Bridge {
class Gift;
}
class GiftRewardSlot;
class GuildBanner;
class SkinSlot;
class UserAvatar;

// The row of a gift: who sent it, what it holds, how long it stays, and the button that collects it.
class GiftSlot : public AwardSlot {
public:
    static constexpr std::int64_t DAY_IN_SECONDS = 86400;

    void Setup(const Bridge::Award* award) override;
    void SetupPlayer(std::int64_t playerId);
    void HideMe() { Object().SetActive(false); }
    void Collect();

private:
    void SetupSender(const Bridge::Gift& gift);
    void SetupRewards(const Bridge::Gift& gift);
    void SetupBattle(const Bridge::Gift& gift);
    void SetupTimers(const Bridge::Gift& gift);
    void CollectGift(std::int64_t giftId);

    Ref<Label> _senderName = Field("_senderName");
    Ref<UserAvatar> _userAvatar = Field("_userAvatar");
    Ref<MultiSwitch> _giftGroup = Field("_giftGroup");
    Ref<GiftRewardSlot> _reward1 = Field("_reward1"), _reward2 = Field("_reward2"), _reward3 = Field("_reward3");
    Ref<SkinSlot> _skin1 = Field("_skin1"), _skin2 = Field("_skin2");
    Ref<MultiSwitch> _skin1Switch = Field("_skin1Switch"), _skin2Switch = Field("_skin2Switch");
    Ref<GuildBanner> _guildBanner1 = Field("_guildBanner1"), _guildBanner2 = Field("_guildBanner2");
    Ref<Label> _score1 = Field("_score1"), _score2 = Field("_score2");
    Ref<MultiSwitch> _battleResult = Field("_battleResult");
    Ref<GenericTimerBehaviour> _timeLeft = Field("_timeLeft");
    Ref<MultiSwitch> _willExpireSoonSwitch = Field("_willExpireSoonSwitch"), _useSwitch = Field("_useSwitch");
    Ref<SceneObject> _rewardsInitialPosition = Field("_rewardsInitialPosition");

    std::int64_t _giftId = 0;
    bool _collected = false;
};

}  // namespace Velmora
