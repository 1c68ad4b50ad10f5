#pragma once
#include "client/hero/portrait/MyHeroRenderer.h"
#include "client/shell/panels/GamePanel.h"
#include "framework/assets/AssetImage.h"
#include "framework/ui/lists/Slots.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/model/gifts/Gifts.h"

namespace Velmora {

// The player's place in a boss event that has ended, and what it has earned them.
class BossEventRewardPanel final : public GamePanel {
public:
    struct Config {
        std::shared_ptr<const Bridge::Gift> Gift = {};
        Callback<> OnClose = {};  // only by the button
    };
    PanelType Type() const override { return PanelType::BossEventReward; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void Claim();

private:
    void OnEnable() override;

    Ref<AssetImage> _background = Field("_background");
    Ref<TextSetter> _name = Field("_name"), _rank = Field("_rank"), _score = Field("_score");
    Ref<MyHeroRenderer> _myHero = Field("_myHero");
    AvatarEmotion _emotion = Field("_emotion", AvatarEmotion::Happy);
    Ref<Slots> _rewards = Field("_rewards");
    Ref<MultiSwitch> _hasRewards = Field("_hasRewards");

    std::int64_t _giftId = 0;
    Callback<> _onClose;
};

}  // namespace Velmora
