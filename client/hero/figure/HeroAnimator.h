#pragma once
#include "client/hero/figure/AvatarEmotion.h"
#include "client/hero/figure/RandomIdleStart.h"
#include "engine/motion/ClipSet.h"
#include "game/model/player/PlayerGender.h"

namespace Velmora {

// Moves the skeleton of a rigged figure. Face and running outlast a change of mount and being switched off. A blow or a
// hit that comes while it is off is dropped.
class HeroAnimator : public Component {
public:
    Ref<Engine::Animator> Animator() const { return _mainAnimator; }

    void Setup(PlayerGender gender, bool isBattle);
    void UpdateAnimator(PlayerGender gender, std::uint64_t mountId, const Ref<SceneObject>& mountObject);

    void SetEmotion(AvatarEmotion emotion);
    void Run(bool run);
    void Attack(bool attack);
    void GetHit(bool hit);

protected:
    void OnEnable() override;

private:
    void ChooseClips(PlayerGender gender, const Ref<SceneObject>& mountObject);
    void Fire(const std::string& trigger, bool isSet);

    Ref<Engine::Animator> _mainAnimator = Field("_mainAnimator", SameObject);
    std::shared_ptr<const ClipSet> _defaultAnimation = Field("_defaultAnimation");
    std::shared_ptr<const ClipSet> _defaultBattleAnimation = Field("_defaultBattleAnimation");
    RandomIdleStart _idleStart;

    bool _isBattleAnimator = false;
    std::uint64_t _currentMountId = 0;
    AvatarEmotion _emotion = AvatarEmotion::Normal;
    bool _running = false;
};

}  // namespace Velmora
