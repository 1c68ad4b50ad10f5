#pragma once
#include "client/battle/BattleEvents.h"
#include "engine/scene/Component.h"

namespace Velmora {

// A stop of the view, for a range of team 1's share of the score.
class BattleMapThreshold : public Component {
public:
    bool Contains(double percent) const { return _percentMin <= percent && percent < _percentMax; }

    // Their local positions are where the teams stand at this stop.
    Ref<SceneObject> Team1 = Field("_team1"), Team2 = Field("_team2");

private:
    float _percentMin = Field("_percentMin"), _percentMax = Field("_percentMax");
};

// Moves its object to the stop that the scores choose: with a jump after it was enabled, then in a slide.
class BattleMoveBehaviour : public Component {
protected:
    void OnEnable() override;

private:
    void OnScoreUpdated(const ScoreUpdatedEventData& scores);
    Routine SlideTo(Ref<BattleMapThreshold> stop);

    std::vector<Ref<BattleMapThreshold>> _objs = Field("_objs");
    Event<Ref<BattleMapThreshold>> _onMoveStart = Field("_onMoveStart"), _onMoveEnd = Field("_onMoveEnd");
    Ref<BattleMapThreshold> _currentTarget;
    Latest _slide;
};

}  // namespace Velmora
