#include "client/battle/boss/BattleBoss.h"
#include "client/battle/roll/CritAttackPanelBase.h"
#include "client/hero/figure/HeroRenderer.h"
#include "client/hero/figure/SkarrowDataLoader.h"
#include "client/hero/figure/SkarrowRendererInstance.h"
#include "client/shell/GameServices.h"
#include "engine/base/Chance.h"
#include "engine/content/Registered.h"
#include "framework/assets/AssetImage.h"
#include "framework/ui/audio/PlayAudio.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

// A crit against a boss: the player picks a place to strike, and sees whether it was the weak spot.
class BossEventCritAttackPanel final : public CritAttackPanelBase {
public:
    PanelType Type() const override { return PanelType::BossEventCritAttack; }

    void Attack(int index);

    // Moments of the clip "hit".
    void PerformingAttack();
    void TriggerAttack() { TriggerPlayer(); }
    void BossGetHit();
    void ShowResult() { (AttackBlocked ? _unSuccessPanelSound : _successPanelSound)->Play(); }
    void ShowResultAnimationFinished();

private:
    void SetupOpponent(const CritAttackConfig& config) override;
    void ResetAnimators() override;
    void LoadBoss(const BossEventEntry& event);
    void OnBossLoaded(BattleBoss& boss);

    Ref<BossEventLoader> _bossLoader = Field("_bossLoader");
    Ref<AssetImage> _backgroundImage = Field("_backgroundImage", Optional);
    Ref<SceneObject> _bossBodyTransform = Field("_bossBodyTransform");
    Ref<MultiSwitch> _loading = Field("_loading");  // offers to collect without a strike: the boss may never come
    Ref<MultiSwitch> _goldBonusSwitch = Field("_goldBonusSwitch");
    Ref<TextSetter> _goldBonusValue = Field("_goldBonusValue");
    std::vector<Ref<MultiSwitch>> _specialRewards = Field("_specialRewards");  // one for each place, at least two
    Ref<PlayAudio> _successAttackSound = Field("_successAttackSound");
    Ref<PlayAudio> _successAttackMaleSound = Field("_successAttackMaleSound");
    Ref<PlayAudio> _successAttackFemaleSound = Field("_successAttackFemaleSound");
    Ref<PlayAudio> _unSuccessAttackSound = Field("_unSuccessAttackSound", Optional);
    Ref<PlayAudio> _unSuccessAttackMaleSound = Field("_unSuccessAttackMaleSound", Optional);
    Ref<PlayAudio> _unSuccessAttackFemaleSound = Field("_unSuccessAttackFemaleSound", Optional);
    Ref<PlayAudio> _successPanelSound = Field("_successPanelSound"),
                   _unSuccessPanelSound = Field("_unSuccessPanelSound");

    Ref<BattleBoss> _boss;  // missing while the boss is loading
    std::uint64_t _bossId = 0;
};

static const Registered<BossEventCritAttackPanel> registered{
    {"Attack", &BossEventCritAttackPanel::Attack},
    {"PerformingAttack", &BossEventCritAttackPanel::PerformingAttack},
    {"TriggerAttack", &BossEventCritAttackPanel::TriggerAttack},
    {"BossGetHit", &BossEventCritAttackPanel::BossGetHit},
    {"ShowResult", &BossEventCritAttackPanel::ShowResult},
    {"ShowResultAnimationFinished", &BossEventCritAttackPanel::ShowResultAnimationFinished}};

// ---- Setting up

void BossEventCritAttackPanel::SetupOpponent(const CritAttackConfig& config) {
    const BossEventEntry event = BossEventOf(*GameServices::Data(), config.BattleId.value_or(0));
    LoadBoss(event);
    if (_backgroundImage) _backgroundImage->LoadAssetAsync(event->CritBackgroundAssetId.Value);

    const int goldMultiplier = AttackBlocked ? event->GoldMultiplier.Value : event->GoldCritMultiplier.Value;
    _goldBonusSwitch->SetState(goldMultiplier > 1);
    _goldBonusValue->SetText(goldMultiplier);
}

void BossEventCritAttackPanel::LoadBoss(const BossEventEntry& event) {
    if (std::exchange(_bossId, event->BossAssetId.Value) != event->BossAssetId.Value) {
        if (_boss) _boss->SetBodyParent(&_boss->Object());  // so that the body goes with him
        _boss = nullptr;
    }
    _loading->SetState(!_boss);
    _bossLoader->LoadBundleAsync(event, Late(&BossEventCritAttackPanel::OnBossLoaded));
}

void BossEventCritAttackPanel::OnBossLoaded(BattleBoss& boss) {
    _boss = &boss;
    _loading->SetState(false);
    boss.ApplyCritTransform();
    boss.SetBodyParent(_bossBodyTransform);
    boss.ChangeBodyActive(true);
    boss.ChangeEmotion(0);
}

void BossEventCritAttackPanel::ResetAnimators() {
    CritAttackPanelBase::ResetAnimators();
    if (_boss && _boss->BodyAnimator) _boss->BodyAnimator->ResetTrigger("hit");
}

// ---- The strike

void BossEventCritAttackPanel::Attack(int index) {
    if (!_boss || IsPerformingAttack) return;
    const std::size_t count = _specialRewards.size();
    const std::size_t weakSpot = AttackBlocked ? (index + 1 + Chance::Below(count - 1)) % count : index;
    for (std::size_t place = 0; place < count; ++place) _specialRewards[place]->SetState(place == weakSpot);

    BeginAttack(index);
    if (_boss->BodyAnimator) _boss->BodyAnimator->SetInteger("target", index);
    Trigger(_boss->BodyAnimator, "hit");
}

void BossEventCritAttackPanel::PerformingAttack() {
    if (AttackBlocked && (_unSuccessAttackSound || _unSuccessAttackMaleSound || _unSuccessAttackFemaleSound))
        PlayAttackSounds(_unSuccessAttackSound, _unSuccessAttackMaleSound, _unSuccessAttackFemaleSound);
    else
        PlayAttackSounds(_successAttackSound, _successAttackMaleSound, _successAttackFemaleSound);
}

void BossEventCritAttackPanel::BossGetHit() {
    if (!_boss) return;
    if (_playerSkarrow && dynamic_cast<DrevikBattleBoss*>(_boss.Get())) {
        const auto figure = PlayerFigure();
        return _boss->GetHit(figure ? figure->WeaponType() : SkarrowWeaponType::Undefined);
    }
    _boss->GetHit();
    _boss->ChangeEmotion(AttackBlocked ? 1 : 2);
}

void BossEventCritAttackPanel::ShowResultAnimationFinished() {
    if (_playerHero) _playerHero->Clear();
}

}  // namespace Velmora
