#pragma once
#include "client/battle/line/BattleBasePanel.h"
#include "client/shell/widgets/EventThrottler.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"

#include <map>

namespace Tessane {
class GenericTimerBehaviour;
}

namespace Velmora {

class AssetImageLoader;
class BattlePlayButton;
class EmojiTooltip;
class TimerWithThresholdsBehaviour;

// The base of the screens whose battle is fought on the server. It watches the battle, and decides when a score is seen
// to change: another player's move at once, the player's own when its result releases it.
class LiveBattlePanel : public BattleBasePanel {
public:
    void RequestRefreshedData() override;
    std::int64_t DelayedScore() const;  // what the held moves have gained on this line

protected:
    // For a derived Setup. It begins the showing at once if the screen is on.
    void SetupLine(std::int64_t battleId, int lineIndex);

    // The stages of each showing, in their order.
    virtual void Begin();                // clears away the former line; overrides call it
    virtual void FetchBattle() = 0;      // a frame later; calls ShowBattle, at once or with the answer
    virtual void ShowAll() = 0;          // shows all that is known, anew with each news until HasFighters
    virtual void OnBattleChanged() = 0;  // from then on: the news

    void ShowBattle();                     // runs ShowAll
    virtual bool HasFighters() const = 0;  // on each side that the battle has

    void OnEnable() override;
    void OnDisable() override;

    std::shared_ptr<const Bridge::Battle> FindBattle() const;  // or null
    bool IsMyBattle() const;                                   // these three are false and 0 for an unknown battle
    bool IsLineFinished() const;
    LineScore GetLineScore() const;
    int TeamWon() const;  // 1, 2, or 0 for neither, and until the line is finished
    static void KeepScreenAwake(bool keepsAwake);

    // Each of the player's own moves is held until the dice have shown its result. Whoever takes the dice away calls
    // this.
    void ShowHeldMoves();
    virtual void OnOwnResult() {}                                                // a held move has been released
    std::int64_t UnseenScore() const { return DelayedScore() + FlyingScore(); }  // the score on the screen lacks it

    // All who are on the line, without the held moves. Whoever has gained by `news`, which may be null, will attack.
    BattleData::FullTeams ShownTeams(const BattleData* news) const;
    // The player is seen on each line of their own battles, even where they have not fought yet.
    void AddOurFighter(BattleData::Team& team) const;

    void StartTimers(const Callback<>& onEnd);  // `onEnd` comes when the battle begins, and when the line ends
    void StopTimers();

    void ShowAttackBonus(float streak = 0);  // adds the bonuses of skirmish and mount
    void HideAttackBonus();

    Ref<EmojiTooltip> _emojiTooltip = Field("_emojiTooltip", Optional);

private:
    enum class Watch { NotYet, Incomplete, Complete };  // incomplete while it lacks its fighters

    void OnBattleLog();
    void OnBattleAction(const BattleActionEventData& event);
    void OnScoreUpdateExecute(const ScoreUpdateExecute& event);
    std::int64_t GainOf(const BattleData& ownMove) const;
    void UpdateBattleData(const BattleData& data, bool updateHeroes);
    void ScheduleHeroAttack(std::int64_t attackerId, std::int64_t opponentId);
    void HideTimerNearEnd() { _nearEndSwitch->SetState(1); }

    Ref<BattlePlayButton> _playButton = Field("_playButton");
    Ref<GenericTimerBehaviour> _startTimer = Field("_startTimer");
    Ref<TimerWithThresholdsBehaviour> _timer = Field("_timer");
    Ref<MultiSwitch> _nearEndSwitch = Field("_nearEndSwitch");
    Ref<MultiSwitch> _attackBonusSwitch = Field("_attackBonusSwitch");
    Ref<TextSetter> _attackBonusValue = Field("_attackBonusValue");
    Ref<MultiSwitch> _horseActiveSwitch = Field("_horseActiveSwitch");
    Ref<AssetImageLoader> _horseIconLoader = Field("_horseIconLoader");

    Watch _watch = Watch::NotYet;
    std::multimap<int, BattleData> _heldMoves;       // the player's own, by the update number of their results
    std::optional<ScoreUpdateExecute> _shownResult;  // the last one that has released them
    EventThrottler _throttler;
    Latest _beginning;
};

}  // namespace Velmora
