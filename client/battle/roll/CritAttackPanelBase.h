#pragma once
#include "client/shell/panels/GamePanel.h"

namespace Tessane {
class MultiSwitch;
class PlayAudio;
}  // namespace Tessane

namespace Velmora {

namespace Bridge {
class CritResult;
}
class AttackPointsItem;
class HeroRenderer;
class SkarrowDataLoader;
class SkarrowRendererInstance;
class XpItem;

struct CritAttackConfig {
    const Bridge::CritResult* CritResult = nullptr;  // the root's
    bool WasLevelUp = false;
    int UpdateNumber = 0;  // of the roll's move
    std::optional<std::int64_t> BattleId = {};
    std::optional<int> LineNo = {};
    std::string OpponentName = {};  // for somebody whom no battle knows
    Callback<> OnClose = {};        // after the level-up screen, if there is one
};

// The base of the screens that stage a crit. The server has decided it: the player's choice only picks the target.
// Experience, level and score of the roll stay held until the player collects.
class CritAttackPanelBase : public GamePanel {
public:
    void Setup(const PanelConfig& config, int tabIndex) final;
    void Collect();

protected:
    virtual void SetupOpponent(const CritAttackConfig& config) = 0;  // rewards and the player's hero stand by then
    virtual void ResetAnimators();

    // Starts the main clip, and aims the hero. One attack for each opening: ask IsPerformingAttack first.
    void BeginAttack(int target);
    void Trigger(const Ref<Animator>& animator, const char* trigger) const;  // with "isSuccessful"; may be missing
    void TriggerPlayer();  // the figure strikes; the blow lands half a second later
    void PlayAttackSounds(const Ref<PlayAudio>& strike, const Ref<PlayAudio>& male, const Ref<PlayAudio>& female) const;
    Ref<SkarrowRendererInstance> PlayerFigure() const;  // Kestrow's

    void OnEnable() override;

    Ref<Animator> _mainAnimator = Field("_mainAnimator");
    Ref<HeroRenderer> _playerHero = Field("_playerHero", Optional);
    Ref<SkarrowDataLoader> _playerSkarrow = Field("_playerSkarrow", Optional);

    bool AttackBlocked = false;
    bool IsPerformingAttack = false;

private:
    void ShowRewards(const Bridge::CritResult* crit);
    void ShowPlayerHero();
    Ref<Animator> PlayerAnimator() const;  // missing for a figure that has none

    Ref<SceneObject> _xpAnimationStart = Field("_xpAnimationStart");
    Ref<SceneObject> _scoreAnimationStart = Field("_scoreAnimationStart");
    Ref<XpItem> _xpItem = Field("_xpItem");
    Ref<AttackPointsItem> _attackPointsItem = Field("_attackPointsItem");
    Ref<MultiSwitch> _successfulSwitch = Field("_successfulSwitch");

    bool _wasLevelUp = false;
    int _updateNumber = 0;
    Callback<> _closeAction;
};

}  // namespace Velmora
