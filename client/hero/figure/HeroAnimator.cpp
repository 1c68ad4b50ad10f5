/*
 * Chooses the clips of a rigged figure and writes its state into the animator. Setup fixes normal
 * or battle clips, UpdateAnimator adds those for riding a mount, and the other setters change
 * parameters. Emotion and running are also kept in fields, from which OnEnable writes them again.
 */
#include "client/hero/figure/HeroAnimator.h"

#include "client/hero/figure/MountBehaviour.h"
#include "engine/content/Registered.h"
#include "engine/motion/Animator.h"

namespace Velmora {

static const Registered<HeroAnimator> registered;

void HeroAnimator::Setup(PlayerGender gender, bool isBattle) {
    _isBattleAnimator = isBattle;
    ChooseClips(gender, nullptr);
}

void HeroAnimator::UpdateAnimator(PlayerGender gender, std::uint64_t mountId, const Ref<SceneObject>& mountObject) {
    // The same mount ends here, so the idle motion does not start anew: from mount 7 to 7 nothing
    // happens, from 7 to 0 the clips are chosen again.
    if (std::exchange(_currentMountId, mountId) == mountId) return;
    ChooseClips(gender, mountObject);
    if (IsEnabled()) _idleStart.ApplyTo(*_mainAnimator);
}

void HeroAnimator::ChooseClips(PlayerGender gender, const Ref<SceneObject>& mountObject) {
    const Ref<MountBehaviour> mount = mountObject ? mountObject->Get<MountBehaviour>() : nullptr;
    const auto riding = mount ? mount->GetAnimation(gender, _isBattleAnimator) : nullptr;
    _mainAnimator->SetClips((_isBattleAnimator ? _defaultBattleAnimation : _defaultAnimation).get(), riding.get());
}

void HeroAnimator::SetEmotion(AvatarEmotion emotion) {
    _emotion = emotion;
    _mainAnimator->SetInteger("emotion", static_cast<int>(emotion));
}

void HeroAnimator::Run(bool run) {
    _running = run;
    _mainAnimator->SetBool("run", run);
}

void HeroAnimator::Attack(bool attack) { Fire("attack", attack); }

void HeroAnimator::GetHit(bool hit) { Fire("hit", hit); }

void HeroAnimator::Fire(const std::string& trigger, bool isSet) {
    // The reset comes first, so false withdraws a trigger that has not been used yet.
    _mainAnimator->ResetTrigger(trigger);
    if (isSet && IsEnabled()) _mainAnimator->SetTrigger(trigger);
}

void HeroAnimator::OnEnable() {
    SetEmotion(_emotion);
    Run(_running);
    _idleStart.ApplyTo(*_mainAnimator);
}

}  // namespace Velmora
