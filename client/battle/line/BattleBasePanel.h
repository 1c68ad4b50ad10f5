#pragma once
#include "client/battle/BattleEvents.h"
#include "client/shell/panels/GamePanel.h"
#include "game/model/battle/Battle.h"

namespace Tessane {
class MultiSwitch;
class TextSetter;
}  // namespace Tessane

namespace Velmora {

class BattleLocationBase;
class ScoringUsers;
class StatsAnimator;

// The base of the screens that show one line of one battle: it tells scene and scorers what they are to show.
class BattleBasePanel : public GamePanel {
public:
    void Setup(const PanelConfig& config, int tabIndex) override;

    std::int64_t BattleId = 0;
    int LineIndex = 0;  // from 0

protected:
    void OnDisable() override;

    void ShowLinePoints(int lineIndex);  // not for a boss event, whose line is worth none
    void ShowRoll(bool isShown);         // button and dice
    bool IsRollShown() const;

    // Shows who has scored, and moves the view. The scores are those to show.
    virtual void UpdateScore(LineScore score, const BattleData::FullTeams& fighters, bool instant);

    struct Heroes {
        BattleData::FullTeams Teams;
        bool InitialSetup = false;  // nobody attacks
        int TeamWon = 0;            // 1, 2, or 0 for neither
    };
    void UpdateHeroes(Heroes heroes);

    // The gain of the player's own move flies into the score, which leaves it out until then. One that still flies
    // lands at once. Without a gain nothing flies.
    void FlyIntoScore(std::int64_t gain, Vector2 from, Callback<> onLanded);
    std::int64_t FlyingScore() const { return _flyingScore; }

    Ref<BattleLocationBase> _location = Field("_location");

private:
    Ref<ScoringUsers> _scoringUsers = Field("_scoringUsers", Optional);
    Ref<StatsAnimator> _scoreAnimator = Field("_scoreAnimator");
    Ref<MultiSwitch> _playButtonSwitch = Field("_playButtonSwitch"), _dicesSwitch = Field("_dicesSwitch");
    Ref<TextSetter> _linePointsText = Field("_linePointsText", Optional);
    Ref<MultiSwitch> _linePointsSwitch = Field("_linePointsSwitch", Optional);
    Ref<MultiSwitch> _lineTierSwitch = Field("_lineTierSwitch", Optional);
    int _showLinePointsThreshold = Field("_showLinePointsThreshold", 1);

    Latest _flight;
    std::int64_t _flyingScore = 0;
};

}  // namespace Velmora
