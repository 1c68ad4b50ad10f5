#include "client/battle/roll/CritAttackPanelBase.h"

#include "client/battle/BattleEvents.h"
#include "client/hero/LevelUpPanel.h"
#include "client/hero/figure/HeroRenderer.h"
#include "client/hero/figure/SkarrowDataLoader.h"
#include "client/hero/figure/SkarrowRendererInstance.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shell/players/HeroLooks.h"
#include "client/shell/rewards/ItemViews.h"
#include "engine/content/Registered.h"
#include "engine/motion/Animator.h"
#include "framework/ui/audio/PlayAudio.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/Root.h"

namespace Velmora {

using GameServices::Data;
using GameServices::Rise;

constexpr double SecondsUntilShot = 0.4;

static const Registered<CritAttackPanelBase> registered{Unnamed, {{"Collect", &CritAttackPanelBase::Collect}}};

void CritAttackPanelBase::Setup(const PanelConfig& config, int /*tabIndex*/) {
    const CritAttackConfig& own = config.As<CritAttackConfig>();
    AttackBlocked = own.CritResult && own.CritResult->Blocked.Value == 1;
    _wasLevelUp = own.WasLevelUp;
    _updateNumber = own.UpdateNumber;
    _closeAction = own.OnClose;

    ShowRewards(own.CritResult);
    ShowPlayerHero();
    _successfulSwitch->SetState(!AttackBlocked);
    SetupOpponent(own);

    Rise(XpUpdateDelay(_updateNumber));
    ResetAnimators();
}

void CritAttackPanelBase::ShowRewards(const Bridge::CritResult* crit) {
    const AttackPointsItemConfig score(crit ? crit->Score.Value : 0);
    const XpItemConfig xp(crit ? crit->Xp.Value : 0);
    _attackPointsItem->Setup(&score);
    _attackPointsItem->Object().SetActive(score.Amount != 0);
    _xpItem->Setup(&xp);
    _xpItem->Object().SetActive(xp.Amount != 0);
}

void CritAttackPanelBase::ShowPlayerHero() {
    const std::int64_t id = Data()->Player.Id.Value;
    const auto looks = GameServices::GetService<HeroLooks>();
    if (_playerHero)
        _playerHero->Setup(looks->GetSkin(id), looks->GetMount(id, GameServices::GetCurrentTimestamp()), id);
    else if (_playerSkarrow)
        _playerSkarrow->Load(looks->GetSkin(id), id);
}

void CritAttackPanelBase::OnEnable() {
    IsPerformingAttack = false;
    ResetAnimators();
}

void CritAttackPanelBase::ResetAnimators() { _mainAnimator->ResetTrigger("hit"); }

void CritAttackPanelBase::BeginAttack(int target) {
    IsPerformingAttack = true;
    ResetAnimators();
    if (const auto hero = PlayerAnimator()) hero->SetInteger("target", target);
    _mainAnimator->SetInteger("target", target);
    Trigger(_mainAnimator, "hit");
}

void CritAttackPanelBase::Trigger(const Ref<Animator>& animator, const char* trigger) const {
    if (!animator) return;
    animator->ResetTrigger(trigger);
    animator->SetBool("isSuccessful", !AttackBlocked);
    animator->SetTrigger(trigger);
}

void CritAttackPanelBase::TriggerPlayer() {
    Trigger(PlayerAnimator(), "hit");
    const auto figure = PlayerFigure();
    if (!figure) return;
    // A club is swung on the run, a gun goes off on arrival.
    if (figure->WeaponType() == SkarrowWeaponType::Melee) return figure->Attack(true);
    RunUntilDisabled(After(SecondsUntilShot, [figure] { figure->Attack(true); }));
}

void CritAttackPanelBase::PlayAttackSounds(const Ref<PlayAudio>& strike, const Ref<PlayAudio>& male,
                                           const Ref<PlayAudio>& female) const {
    for (const Ref<PlayAudio>& sound : {strike, Data()->Player.Gender() == PlayerGender::Female ? female : male})
        if (sound) sound->Play();
}

Ref<Animator> CritAttackPanelBase::PlayerAnimator() const { return _playerHero ? _playerHero->Animator() : nullptr; }

Ref<SkarrowRendererInstance> CritAttackPanelBase::PlayerFigure() const {
    return _playerSkarrow ? _playerSkarrow->Instance() : nullptr;
}

void CritAttackPanelBase::Collect() {
    const Callback<> onClose = std::exchange(_closeAction, {});
    if (!_wasLevelUp) onClose();

    // Before the closing, which may send the next roll.
    Rise(XpUpdateExecute(_updateNumber, _xpAnimationStart->WorldPosition(), /*animateCurrency=*/true));
    Rise(LevelUpdateExecute(_updateNumber, {}));
    Rise(SkipHeroAttackEventData{Data()->Player.Id.Value});
    Rise(ScoreUpdateExecute(_updateNumber, _scoreAnimationStart->WorldPosition()));

    ForceClose([onClose, wasLevelUp = _wasLevelUp] {
        if (wasLevelUp)
            PanelsManager::ShowWithoutFail(
                PanelType::LevelUp, LevelUpPanel::Config{.Rewards = &Data()->LevelUpRewards, .OnClose = onClose});
    });
}

}  // namespace Velmora
