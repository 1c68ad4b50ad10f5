#include "client/battle/roll/CritAttackPanel.h"

#include "client/guild/widgets/GuildBanner.h"
#include "client/hero/figure/HeroRenderer.h"
#include "client/hero/figure/SkarrowDataLoader.h"
#include "client/hero/figure/SkarrowRendererInstance.h"
#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "client/shell/alerts/ErrorNotifier.h"
#include "client/shell/players/HeroLooks.h"
#include "client/shell/players/UserAvatar.h"
#include "client/tutorial/TutorialTag.h"
#include "engine/content/Registered.h"
#include "engine/motion/Animator.h"
#include "engine/text/Label.h"
#include "framework/ui/ITutorialState.h"
#include "framework/ui/audio/PlayAudio.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/Root.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

namespace {

using GameServices::Data;

const Registered<CritAttackPanel> registered{
    {"Attack", &CritAttackPanel::Attack},
    {"ShareInfo", &CritAttackPanel::ShareInfo},
    {"PerformingAttack", &CritAttackPanel::PerformingAttack},
    {"TriggerAttack", &CritAttackPanel::TriggerAttack},
    {"ChangeEmotion", &CritAttackPanel::ChangeEmotion},
    {"ShowResult", &CritAttackPanel::ShowResult},
    {"ShowResultAnimationFinished", &CritAttackPanel::ShowResultAnimationFinished}};

void ShowFace(UserAvatar& avatar, std::int64_t id) { avatar.Setup(id, {.CountryFlag = true}); }

}  // namespace

std::vector<bool> WholeShields(int count, int target, bool isBlocked, int shieldsLeft) {
    std::vector<bool> whole;
    for (int i = 0, others = 0; i < count; ++i) whole.push_back(i == target ? isBlocked : others++ < shieldsLeft);
    return whole;
}

// ---- Setting up

void CritAttackPanel::SetupOpponent(const CritAttackConfig& config) {
    _battleId = config.BattleId.value_or(0);
    _lineNo = config.LineNo.value_or(0);
    _shieldsCountAfterAttack = config.CritResult ? config.CritResult->OpponentShieldsLeft.Value : 0;
    for (int i = 0; i < std::ssize(_shields); ++i) _shields[i]->SetState(i < _shieldsCountAfterAttack);

    if (_playerAvatar) ShowFace(*_playerAvatar, Data()->Player.Id.Value);
    _playerName->SetText(Data()->Player.Name.Value);
    _opponentName = config.OpponentName;
    ShowOpponent(config.CritResult ? config.CritResult->OpponentId.Value : 0);
    ShowOpponentsGuild();
    _shareInfoSwitch->SetState(!IsAnyTutorialActive());
}

void CritAttackPanel::ShowOpponent(std::int64_t id) {
    const bool isTraining = _battleId < 1;
    const auto battle = isTraining ? nullptr : Data()->BattleLog.GetBattle(_battleId);
    const auto fighter = battle ? battle->Actions().GetFighterAtRandomLine(id) : nullptr;
    const Bridge::FighterLog nobody;
    const Bridge::FighterLog& shown = fighter ? *fighter : nobody;
    const Bridge::PlayerSkin skin = isTraining ? GameServices::GetService<HeroLooks>()->GetSkin(id) : shown.Skin.Value;
    if (_enemyHero)
        _enemyHero->Setup(skin, shown.Mount, shown.Id.Value);
    else if (_enemySkarrow)
        _enemySkarrow->Load(skin, shown.Id.Value);

    if (fighter) _opponentName = fighter->Name();
    _enemyName->SetText(_opponentName);
    _enemyName2->SetText(_opponentName);
    ShowFace(*_enemyAvatar, id);
    ShowFace(*_enemyAvatar2, id);
}

void CritAttackPanel::ShowOpponentsGuild() {
    const std::int64_t id = OpponentsGuildId();
    const auto guild = id > 0 ? KnownGuild(id) : nullptr;
    _enemyGuild->Setup(guild ? id : 0);
    _enemyGuild->Object().SetActive(guild != nullptr);
    _enemyGuildName->SetText(guild ? guild->Name.Value : "");
}

std::int64_t CritAttackPanel::OpponentsGuildId() const {
    const auto battle = Data()->BattleLog.GetBattle(_battleId);
    return battle ? battle->Actions().GetGuild2(Data()->Player.GuildId.Value, /*swap=*/true) : 0;
}

void CritAttackPanel::ResetAnimators() {
    CritAttackPanelBase::ResetAnimators();
    _mainAnimator->SetBool("isTutorial", false);
}

void CritAttackPanel::SetIsTutorialBool() { _mainAnimator->SetBool("isTutorial", true); }

// ---- The duel

void CritAttackPanel::Attack(int index) {
    if (IsPerformingAttack) return;
    _tutorialTag->OnClick();
    const int count = static_cast<int>(_shieldsOnHero.size());
    const std::vector<bool> whole = WholeShields(count, index, AttackBlocked, _shieldsCountAfterAttack);
    for (int i = 0; i < count; ++i) _shieldsOnHero[i]->SetState(whole[i] ? 1 : 0);
    BeginAttack(index);
}

void CritAttackPanel::PerformingAttack() {
    if (AttackBlocked)
        PlayAttackSounds(_blockedAttackSound, _blockedAttackMaleSound, _blockedAttackFemaleSound);
    else
        PlayAttackSounds(_successAttackSound, _successAttackMaleSound, _successAttackFemaleSound);
}

void CritAttackPanel::TriggerAttack() {
    TriggerPlayer();
    if (const auto enemy = EnemyAnimator()) enemy->SetTrigger("isDefender");  // it flinches when the blow lands
    Trigger(EnemyAnimator(), "hit");
}

void CritAttackPanel::ChangeEmotion() {
    Trigger(EnemyAnimator(), "showResult");
    const auto attacker = PlayerFigure(), enemy = _enemySkarrow ? _enemySkarrow->Instance() : nullptr;
    if (attacker && enemy && !AttackBlocked) enemy->GetHit(true, attacker->WeaponType());
}

void CritAttackPanel::ShowResult() { (AttackBlocked ? _blockedPanelSound : _successPanelSound)->Play(); }

void CritAttackPanel::ShowResultAnimationFinished() { std::exchange(_showResultAction, {})(); }

Ref<Animator> CritAttackPanel::EnemyAnimator() const { return _enemyHero ? _enemyHero->Animator() : nullptr; }

void CritAttackPanel::ShareInfo() {
    _shareInfoSwitch->SetState(false);
    const auto answered = [this](bool isShared) {
        if (isShared) return ErrorNotifier::ShowAlert("I_INFO_SEND_TO_GUILD_CHAT");
        _shareInfoSwitch->SetState(true);
    };
    GameServices::Game()->GuildActions.ShareCritAttack(_battleId, OpponentsGuildId(), _lineNo, _opponentName,
                                                       _shieldsCountAfterAttack, LateUntilDisabled(answered));
}

}  // namespace Velmora
