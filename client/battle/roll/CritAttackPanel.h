#pragma once
#include "client/battle/roll/CritAttackPanelBase.h"

namespace Velmora {

class GuildBanner;
class TutorialTag;
class UserAvatar;

// Whether a shield is drawn on each of the `count` targets. The struck one has it if it has blocked the blow.
std::vector<bool> WholeShields(int count, int target, bool isBlocked, int shieldsLeft);

// A crit as a duel: the player picks a target on the opponent, and sees whether a shield was in front of it.
class CritAttackPanel : public CritAttackPanelBase {
public:
    PanelType Type() const override { return PanelType::CritAttack; }

    void Attack(int index);
    void ShareInfo();

    // Moments of the clip "hit".
    void PerformingAttack();
    void TriggerAttack();
    void ChangeEmotion();
    void ShowResult();
    void ShowResultAnimationFinished();

    // For the tutorial.
    void SetIsTutorialBool();
    void ShowResultAction(Callback<> action) { _showResultAction = std::move(action); }  // once, when the result stands

protected:
    void SetupOpponent(const CritAttackConfig& config) override;
    void ResetAnimators() override;

private:
    void ShowOpponent(std::int64_t id);
    void ShowOpponentsGuild();
    std::int64_t OpponentsGuildId() const;
    Ref<Animator> EnemyAnimator() const;

    std::vector<Ref<MultiSwitch>> _shields = Field("_shields");              // that the opponent has left
    std::vector<Ref<MultiSwitch>> _shieldsOnHero = Field("_shieldsOnHero");  // one for each target: broken, whole
    Ref<GuildBanner> _enemyGuild = Field("_enemyGuild");
    Ref<Label> _enemyGuildName = Field("_enemyGuildName");
    Ref<UserAvatar> _enemyAvatar = Field("_enemyAvatar"), _enemyAvatar2 = Field("_enemyAvatar2");
    Ref<Label> _enemyName = Field("_enemyName"), _enemyName2 = Field("_enemyName2");
    Ref<HeroRenderer> _enemyHero = Field("_enemyHero", Optional);
    Ref<SkarrowDataLoader> _enemySkarrow = Field("_enemySkarrow", Optional);
    Ref<UserAvatar> _playerAvatar = Field("_playerAvatar", Optional);
    Ref<Label> _playerName = Field("_playerName", Optional);
    Ref<MultiSwitch> _shareInfoSwitch = Field("_shareInfoSwitch");
    Ref<TutorialTag> _tutorialTag = Field("_tutorialTag");
    Ref<PlayAudio> _successAttackSound = Field("_successAttackSound");
    Ref<PlayAudio> _successAttackMaleSound = Field("_successAttackMaleSound");
    Ref<PlayAudio> _successAttackFemaleSound = Field("_successAttackFemaleSound");
    Ref<PlayAudio> _blockedAttackSound = Field("_blockedAttackSound");
    Ref<PlayAudio> _blockedAttackMaleSound = Field("_blockedAttackMaleSound");
    Ref<PlayAudio> _blockedAttackFemaleSound = Field("_blockedAttackFemaleSound");
    Ref<PlayAudio> _successPanelSound = Field("_successPanelSound"), _blockedPanelSound = Field("_blockedPanelSound");

    std::int64_t _battleId = 0;
    int _lineNo = 0;
    int _shieldsCountAfterAttack = 0;
    std::string _opponentName;
    Callback<> _showResultAction;
};

}  // namespace Velmora
