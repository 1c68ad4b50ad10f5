#pragma once
#include "engine/motion/Curve.h"
#include "engine/scene/Component.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

// A score that counts up. A new one fires "addScore", whose clip calls OnAnimateScore when the number is to move.
class TeamScore : public Component {
public:
    std::int64_t Score() const { return _targetScore.value_or(0); }  // where it is going
    void SetScore(std::int64_t score);                               // the very first one is shown at once
    void ForceSetScore(std::int64_t score);
    void OnAnimateScore();

private:
    void Display(std::int64_t score);

    Ref<TextSetter> _scoreView = Field("_scoreView");
    float _duration = Field("_duration", 0.5f);
    Curve _animationCurve = Field("_animationCurve", Curve::EaseInOut());
    Ref<Animator> _fxAnimator = Field("_fxAnimator", SameObject);
    std::optional<std::int64_t> _displayedScore, _targetScore;
    Latest _counting;
};

}  // namespace Velmora
