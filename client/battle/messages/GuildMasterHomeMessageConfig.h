#pragma once
#include "client/battle/messages/HomeMessage.h"
#include "client/hero/figure/AvatarEmotion.h"

namespace Velmora {

enum class HomeMessageReward { Unknown, Energy, Skin };

// One speech of the guild master on the home screen.
struct GuildMasterHomeMessageConfig : HomeMessageConfig {
    // Does not compare TagIfDummyGm, what closes the bubble, FlipCloudIfGm, the callback and the faces.
    bool IsSame(const HomeMessageConfig* other) const override;

    std::string Tag;
    std::string Msg;                // shown when the tag has no text; without either there is no cloud
    std::int64_t EndTimestamp = 0;  // above 0: it closes then
    bool AnimateText = false;       // fades in; without Animate the dialogue button follows in any case
    bool ShowBackpack = false, ShowSeasonPassBanner = false, ShowHomeIcons = false, ShowGuildMaster = false;
    bool ShowOurHero = true;  // only Kestrow can hide the hero
    bool ShowClaimButton = false, ShowDialogueButton = false, ShowSmell = false, ShowTapToContinue = false;
    bool BlockHomePopups = false;
    bool DisableOnPanelClose = false, DisableOnButton = false;
    bool FlipCloudIfGm = false;  // a player who is the guild master says it themselves
    std::int64_t RewardAmount = 0;
    std::uint64_t SkinId = 0;
    HomeMessageReward RewardType = HomeMessageReward::Unknown;
    Callback<> OnButtonClicked;
    AvatarEmotion GuildMasterEmotionWhileAnimation = AvatarEmotion::Normal;
    AvatarEmotion OurHeroEmotionWhileAnimation = AvatarEmotion::Normal;
    AvatarEmotion GuildMasterEmotion = AvatarEmotion::Normal, OurHeroEmotion = AvatarEmotion::Normal;
    std::string TagIfDummyGm;  // for the guild master that the tutorial makes up
};

}  // namespace Velmora
