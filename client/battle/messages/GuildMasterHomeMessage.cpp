#include "client/battle/messages/GuildMasterHomeMessage.h"

#include "client/hero/figure/HeroRenderer.h"
#include "client/hero/figure/SkarrowDataLoader.h"
#include "client/shell/GameServices.h"
#include "client/shell/players/HeroLooks.h"
#include "client/shell/rewards/ItemViews.h"
#include "client/shell/widgets/WalkIn.h"
#include "engine/content/Registered.h"
#include "engine/input/ScrollRect.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/text/Label.h"
#include "framework/ui/ILocalization.h"
#include "game/model/Root.h"

#include <algorithm>

namespace Velmora {

namespace {

constexpr double WalkSeconds = 2, FadeSeconds = 1;
constexpr float BeyondTheEdge = 100;
// A longer text that a player wrote scrolls, so that its cloud does not cover the battle above.
constexpr float FiveLines = 146;

const Registered<GuildMasterHomeMessage> registered{{"OnClickButton", &GuildMasterHomeMessage::OnClickButton},
                                                    {"OnWindClosed", &GuildMasterHomeMessage::OnWindClosed}};

}  // namespace

void GuildMasterHomeMessage::OnWake() {
    HomeMessage::OnWake();
    Listen<LocalizationChangedEvent>([this] {
        if (Config) ShowText();
    });
    Listen(_labelView->OnValueChanged, [this](Vector2 position) { _goesOn->SetActive(position.Y > 0.01f); });
}

void GuildMasterHomeMessage::OnDisable() {
    if (Config && (IsClosing() || _config->DisableOnPanelClose)) Disable();
}

bool GuildMasterHomeMessage::IsValid(const HomeMessageConfig* config) const {
    return dynamic_cast<const GuildMasterHomeMessageConfig*>(config);
}

void GuildMasterHomeMessage::Show(std::string key, std::shared_ptr<HomeMessageConfig> config, Callback<> onDisable) {
    _config = std::static_pointer_cast<GuildMasterHomeMessageConfig>(config);
    HomeMessage::Show(std::move(key), std::move(config), std::move(onDisable));
    _entrance.Stop();
    _fade.Stop();
    CloseAt(_config->EndTimestamp);
    ShowParts();
    ShowWind();
    ShowSpeaker();
    ShowOwnHero();
    ShowText();
    if (_config->Animate) {
        WalkIn();
    } else {
        Arrive();
        Speak();
    }
    _label->SetAlpha(1);
    if (_config->AnimateText) Run(_fade, FadeTextIn());
}

void GuildMasterHomeMessage::ShowParts() {
    _switch->SetState(true);
    _backpackSwitch->SetState(_config->ShowBackpack);
    _seasonPassBannerSwitch->SetState(_config->ShowSeasonPassBanner);
    _homePopupsEnabledSwitch->SetState(!_config->BlockHomePopups);
    _iconsSwitch->SetState(_config->ShowHomeIcons);
    _claimButtonSwitch->SetState(_config->ShowClaimButton);
    _rewardValue->SetText(_config->RewardAmount);
    _rewardTypeSwitch->SetState(_config->RewardType);
    const SkinItemConfig skin(_config->SkinId, 1);
    if (_config->RewardType == HomeMessageReward::Skin) _skin->Setup(&skin);
    _tapToContinueSwitch->SetState(_config->ShowTapToContinue);
    _dialogueButtonSwitch->SetState(false);
    _updateHeroSkinEnabledSwitch->SetState(!_config->Animate);
}

void GuildMasterHomeMessage::ShowWind() {
    if (!_smellAnimator) return;
    SceneObject& wind = _smellAnimator->Object();
    if (_config->ShowSmell) {
        wind.SetActive(false);
        wind.SetActive(true);
    } else if (wind.IsActive()) {
        _smellAnimator->SetTrigger("close");
    }
}

void GuildMasterHomeMessage::OnWindClosed() {
    if (_smellAnimator) _smellAnimator->Object().SetActive(false);
}

void GuildMasterHomeMessage::ShowSpeaker() {
    const auto member = Speaker();
    const auto skin = member && member->Skin.Present() ? std::optional(member->Skin.Value) : std::nullopt;
    // A guild master who is alone in the guild has nobody to speak to them.
    const bool ownHeroSpeaks = AmIGuildMaster() && (_config->FlipCloudIfGm || !member);
    const bool showsMaster = _config->ShowGuildMaster && !ownHeroSpeaks;
    _cloudFlipSwitch->SetState(ownHeroSpeaks);
    if (_guildMaster) {
        _guildMaster->Object().SetActive(showsMaster);
        _guildMaster->Setup(skin, member ? member->Mount : Bridge::PlayerMount{}, member ? member->Id : 0);
    }
    if (_skarrowDataLoader) {
        _skarrowDataLoader->Object().SetActive(showsMaster && skin);
        if (showsMaster && skin) _skarrowDataLoader->Load(skin, member->Id, RenderContext::GeneralView);
    }
}

void GuildMasterHomeMessage::ShowOwnHero() {
    const auto data = GameServices::Data();
    const auto looks = GameServices::TryGetService<HeroLooks>();
    if (!data || !looks) return;
    if (_ourHeroSwitch && data->Player.Skin.Present()) _ourHeroSwitch->SetState(_config->ShowOurHero);
    if (const std::int64_t id = data->Player.Id.Value; _ourHero)
        _ourHero->Setup(
            looks->GetSkin(id),
            _config->Animate ? Bridge::PlayerMount{} : looks->GetMount(id, GameServices::GetCurrentTimestamp()), id);
}

void GuildMasterHomeMessage::ShowText() {
    const auto member = Speaker();
    const bool isDummy = member && member->Id < 0 && !_config->TagIfDummyGm.empty();
    const std::string& tag = isDummy ? _config->TagIfDummyGm : _config->Tag;
    const auto localization = FindLocalization();
    _label->SetText(!tag.empty() && localization ? localization->TryTranslate(tag).value_or(_config->Msg)
                                                 : _config->Msg);
    _groundSwitch->SetState(!_label->Text().empty());
    const float height = _label->SizeAt(_label->Object().LocalRect().Size().X).Y;
    _label->Object().Placement.Size.Y = height;
    _labelView->Object().Placement.Size.Y = tag.empty() ? std::min(height, FiveLines) : height;
    _labelView->SetVerticalNormalizedPosition(1);
    _goesOn->SetActive(_labelView->HiddenSize().Y > 0);
}

void GuildMasterHomeMessage::WalkIn() {
    _messageSwitch->SetState(false);
    if (_guildMaster) _guildMaster->SetupEmotion(_config->GuildMasterEmotionWhileAnimation);
    if (_ourHero) {
        _ourHero->SetupEmotion(_config->OurHeroEmotionWhileAnimation);
        _ourHero->Run(true);
    }
    const Vector2 end = _endHeroPosition->LocalPosition();
    const Vector2 start{-Object().LocalRect().Size().X / 2 - BeyondTheEdge, end.Y};
    Run(_entrance, WalkInAndSpeak({.Figure = _ourHeroRectTransform,
                                   .From = start,
                                   .To = end,
                                   .Seconds = WalkSeconds,
                                   .Arrive = Late(&GuildMasterHomeMessage::Arrive),
                                   .Speak = Late(&GuildMasterHomeMessage::Speak)}));
}

void GuildMasterHomeMessage::StandStill() {
    _ourHeroRectTransform->SetLocalPosition(_endHeroPosition->LocalPosition());
    if (_ourHero) _ourHero->Run(false);
}

void GuildMasterHomeMessage::Arrive() {
    StandStill();
    if (_ourHero) _ourHero->SetupEmotion(_config->OurHeroEmotion);
}

void GuildMasterHomeMessage::Speak() {
    if (_guildMaster) _guildMaster->SetupEmotion(_config->GuildMasterEmotion);
    _messageSwitch->SetState(!_label->Text().empty());
    _dialogueButtonSwitch->SetState(_config->ShowDialogueButton);
}

Routine GuildMasterHomeMessage::FadeTextIn() {
    co_await Tween(FadeSeconds, [this](float shown) { _label->SetAlpha(shown); });
    if (!_config->Animate) _dialogueButtonSwitch->SetState(true);
}

void GuildMasterHomeMessage::Disable() {
    if (!_config) return;
    for (const auto& part :
         {_switch, _backpackSwitch, _claimButtonSwitch, _dialogueButtonSwitch, _messageSwitch, _tapToContinueSwitch})
        part->SetState(false);
    for (const auto& part :
         {_seasonPassBannerSwitch, _homePopupsEnabledSwitch, _iconsSwitch, _updateHeroSkinEnabledSwitch})
        if (part) part->SetState(true);
    OnWindClosed();
    _entrance.Stop();
    _fade.Stop();
    StandStill();
    HomeMessage::Disable();
}

void GuildMasterHomeMessage::OnClickButton() {
    const auto config = _config;  // the callback may show another one
    if (config) config->OnButtonClicked();
    if (config == _config && (!config || config->DisableOnButton)) DisableWithAnimation();
}

}  // namespace Velmora
