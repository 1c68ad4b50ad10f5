#pragma once
#include "client/battle/messages/GuildMasterHomeMessageConfig.h"

namespace Tessane {
class TextSetter;
}

namespace Velmora {

class HeroRenderer;
class SkarrowDataLoader;
class SkinSlot;

// The guild master, the player's hero and a cloud between them. Its template is Widgets/Home/GuildMasterBubble.
class GuildMasterHomeMessage : public HomeMessage {
public:
    Vector2 SenderTarget() const override { return _guildMasterTransform->WorldPosition(); }
    void Show(std::string key, std::shared_ptr<HomeMessageConfig> config, Callback<> onDisable) override;
    bool IsValid(const HomeMessageConfig* config) const override;
    void Disable() override;

    void OnClickButton();
    void OnWindClosed();

protected:
    void OnWake() override;
    void OnDisable() override;

private:
    void ShowParts();
    void ShowWind();
    void ShowSpeaker() override;
    void ShowOwnHero();
    void ShowText();
    void WalkIn();
    void StandStill();
    void Arrive();
    void Speak();
    Routine FadeTextIn();

    Ref<MultiSwitch> _switch = Field("_switch");
    Ref<MultiSwitch> _backpackSwitch = Field("_backpackSwitch");
    Ref<MultiSwitch> _messageSwitch = Field("_messageSwitch");
    Ref<MultiSwitch> _groundSwitch = Field("_groundSwitch", Optional);  // off behind figures that only stand there
    Ref<MultiSwitch> _seasonPassBannerSwitch = Field("_seasonPassBannerSwitch");
    Ref<MultiSwitch> _homePopupsEnabledSwitch = Field("_homePopupsEnabledSwitch");
    Ref<MultiSwitch> _iconsSwitch = Field("_iconsSwitch");
    Ref<MultiSwitch> _claimButtonSwitch = Field("_claimButtonSwitch");
    Ref<MultiSwitch> _dialogueButtonSwitch = Field("_dialogueButtonSwitch");
    Ref<MultiSwitch> _tapToContinueSwitch = Field("_tapToContinueSwitch");
    Ref<MultiSwitch> _rewardTypeSwitch = Field("_rewardTypeSwitch");
    Ref<MultiSwitch> _cloudFlipSwitch = Field("_cloudFlipSwitch");
    Ref<MultiSwitch> _updateHeroSkinEnabledSwitch = Field("_updateHeroSkinEnabledSwitch", Optional);
    Ref<MultiSwitch> _ourHeroSwitch = Field("_ourHeroSwitch", Optional);
    Ref<TextSetter> _rewardValue = Field("_rewardValue");
    Ref<SkinSlot> _skin = Field("_skin");
    Ref<HeroRenderer> _guildMaster = Field("_guildMaster", Optional), _ourHero = Field("_ourHero", Optional);
    Ref<SkarrowDataLoader> _skarrowDataLoader = Field("_skarrowDataLoader", Optional);
    Ref<SceneObject> _ourHeroRectTransform = Field("_ourHeroRectTransform");
    Ref<SceneObject> _endHeroPosition = Field("_endHeroPosition");
    Ref<Label> _label = Field("_label");
    Ref<ScrollRect> _labelView = Field("_labelView");
    Ref<SceneObject> _goesOn = Field("_goesOn");  // there is more text below
    Ref<SceneObject> _guildMasterTransform = Field("_guildMasterTransform");
    Ref<Animator> _smellAnimator = Field("_smellAnimator", Optional);

    std::shared_ptr<const GuildMasterHomeMessageConfig> _config;  // the last one, also after Disable
    Latest _entrance, _fade;
};

}  // namespace Velmora
