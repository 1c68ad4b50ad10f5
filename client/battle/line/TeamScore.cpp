#include "client/battle/line/TeamScore.h"

#include "engine/content/Registered.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"

namespace Velmora {

static const Registered<TeamScore> registered{{"OnAnimateScore", &TeamScore::OnAnimateScore}};

void TeamScore::SetScore(std::int64_t score) {
    if (std::exchange(_targetScore, score) == score) return;
    if (_displayedScore)
        _fxAnimator->SetTrigger("addScore");
    else
        Display(score);
}

void TeamScore::ForceSetScore(std::int64_t score) {
    _counting.Stop();
    _targetScore = score;
    Display(score);
}

void TeamScore::OnAnimateScore() {
    const auto count = [this, from = _displayedScore.value_or(0), to = Score()](float time) {
        const double way = static_cast<double>(to) - static_cast<double>(from);
        Display(time == 1 ? to : from + std::llround(way * _animationCurve(time)));
    };
    Run(_counting, Tween(_duration, count, EasingType::Linear));
}

void TeamScore::Display(std::int64_t score) {
    _displayedScore = score;
    _scoreView->SetText(score);
}

}  // namespace Velmora
