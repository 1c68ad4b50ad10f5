#pragma once
#include "client/hero/figure/AvatarEmotion.h"
#include "client/shell/widgets/EventThrottler.h"
#include "framework/ui/bars/ProgressBar.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/model/battle/BattleData.h"

#include <span>

namespace Velmora {

class BattleLineHeroSlot;
class BattlegroundNameSetter;
class ScoringUsers;
class TimerWithThresholdsBehaviour;

// One line in the preview of a battle. Between two set-ups it follows the clock: its countdown begins when the
// line before it ends, and gives way to the result. Other kinds of battle derive from it for what a tap opens.
class BattleLineSlot : public Component {
public:
    // `battleUpdates` are those since the last set-up: it shows who has scored in them.
    virtual void Setup(const Bridge::Battle& battle, int lineIndex, bool isMyLine, std::int64_t myGuildId,
                       bool isPreview, std::span<const BattleData> battleUpdates);
    virtual void EnterBattle();
    void HideTimerNearEnd() { _timerNearEndSwitch->SetState(true); }

    std::int64_t BattleId = 0;
    int LineIndex = 0;
    bool IsPreview = false;
    // Called for the player's own line when it has come into sight in its scroll view, and when it has left it again.
    Callback<bool> OnEnteredViewport;

protected:
    void OnEnable() override;
    void OnUpdate() override;

private:
    enum class Result { Running, Won, Draw, Lost };
    struct Side {
        void Show(FighterList owners, int others, AvatarEmotion emotion) const;

        Ref<TextSetter> Score;
        Ref<Label> More;
        Ref<BattleLineHeroSlot> Hero1, Hero2;
    };

    void ShowPoints();
    void ShowTeams(const TeamsWithCounts& teams);
    void ShowScorers(std::span<const BattleData> battleUpdates);
    virtual void UpdateTimer();
    Routine UpdateTimerOnceBegun();
    void UpdateResult() { _result->SetState(CurrentResult()); }
    Result CurrentResult() const;

    Ref<MultiSwitch> _postSwitch = Field("_postSwitch");  // by the line's points
    Ref<MultiSwitch> _leftSwitch = Field("_leftSwitch");
    Ref<MultiSwitch> _isMyLineSwitch = Field("_isMyLineSwitch");
    Ref<MultiSwitch> _result = Field("_result");
    Ref<MultiSwitch> _isOpenSwitch = Field("_isOpenSwitch", Optional);  // the player may fight there
    Ref<ProgressBar> _scoreProgressBar = Field("_scoreProgressBar");
    Ref<TimerWithThresholdsBehaviour> _timer = Field("_timer");
    Ref<MultiSwitch> _timerNearEndSwitch = Field("_timerNearEndSwitch");
    Side _team1{Field("_scoreTeam1"), Field("_addTeam1Label"), Field("_hero1Team1"), Field("_hero2Team1")};
    Side _team2{Field("_scoreTeam2"), Field("_addTeam2Label"), Field("_hero1Team2"), Field("_hero2Team2")};
    std::vector<Ref<TextSetter>> _linePointsReward = Field("_linePointsReward");
    Ref<Label> _lineNumber = Field("_lineNumber");
    Ref<ScoringUsers> _scoringUsers = Field("_scoringUsers");
    Ref<BattlegroundNameSetter> _battlegroundName = Field("_battlegroundName", Optional);

    LineTimestamps _times;
    std::int64_t _battleStart = 0;
    LineScore _score;
    bool _isMyBattle = false, _isMyLine = false, _isOnViewport = false;
    Latest _scheduledUpdate;
    EventThrottler _throttler;
};

}  // namespace Velmora
