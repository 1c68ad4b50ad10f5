#include "client/battle/scene/BattleMoveBehaviour.h"

#include "engine/content/Registered.h"
#include "engine/motion/Tween.h"

namespace Velmora {

static const Registered<BattleMapThreshold> registeredStop;
static const Registered<BattleMoveBehaviour> registered;

void BattleMoveBehaviour::OnEnable() {
    _currentTarget = nullptr;
    Listen<ScoreUpdatedEventData>(&BattleMoveBehaviour::OnScoreUpdated);
}

void BattleMoveBehaviour::OnScoreUpdated(const ScoreUpdatedEventData& scores) {
    const double own = static_cast<double>(scores.Score1), sum = own + static_cast<double>(scores.Score2);
    const double percent = sum == 0 ? 50 : own / sum * 100;
    const auto stop = std::ranges::find_if(_objs, [percent](const auto& each) { return each->Contains(percent); });
    if (stop == _objs.end() || *stop == _currentTarget) return;

    if (std::exchange(_currentTarget, *stop)) return RunUntilDisabled(_slide, SlideTo(*stop));
    Object().SetWorldPosition(_currentTarget->Object().WorldPosition());
    _onMoveEnd(_currentTarget);
}

Routine BattleMoveBehaviour::SlideTo(Ref<BattleMapThreshold> stop) {
    _onMoveStart(stop);
    // The stops move too when the line ends meanwhile.
    co_await Tween(1, [this, stop, from = Object().WorldPosition()](float way) {
        Object().SetWorldPosition(Lerp(from, stop->Object().WorldPosition(), way));
    });
    _onMoveEnd(stop);
}

}  // namespace Velmora
