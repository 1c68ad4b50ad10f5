#pragma once
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

class UserAvatar;

// A scorer who slides in, and stays until HideSlot. Once hidden or switched off, the object is destroyed.
class AnimatedScoringUser : public Component {
public:
    void Setup(std::int64_t userId, std::int64_t score);
    void HideSlot();

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    using Animations = std::vector<Ref<TweenAnimation>>;  // one for each target
    void UpdateName();
    void Play(const Animations& animations);
    Routine Hide();

    Ref<UserAvatar> _avatar = Field("_avatar");
    Ref<TextSetter> _score = Field("_score"), _playerName = Field("_playerName");
    Animations _showAnimations = Field("_showAnimations"), _hideAnimations = Field("_hideAnimations");
    std::int64_t _userId = 0;
    Latest _showing;
};

}  // namespace Velmora
