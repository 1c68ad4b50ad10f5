#include "client/battle/scene/BattleHeroAnimator.h"

#include "client/hero/figure/HeroOffScreenDisabler.h"
#include "client/hero/figure/HeroRenderer.h"
#include "client/hero/figure/SkarrowDataLoader.h"
#include "client/hero/figure/SkarrowRendererInstance.h"
#include "client/shell/GameServices.h"
#include "client/shell/players/HeroLooks.h"
#include "engine/canvas/Camera.h"
#include "engine/content/Registered.h"
#include "engine/content/Resources.h"
#include "engine/motion/Tween.h"

#include <fmt/format.h>

namespace Velmora {

static const Registered<BattleHeroAnimator> registered;
static const RegisteredSettings<BattleHeroAnimationSettings> settings{"BattleHeroAnimationSettings"};

static LoggerWrapper Log() { return Services::Log("BattleHeroAnimator"); }

// ---- The figure

void BattleHeroAnimator::Setup(const BattleData::Fighter* fighter, int position, AvatarEmotion emotion) {
    _emotion = emotion;
    if (!fighter || fighter->Id == 0) return Clear();
    // The score that moves the view also sets everybody up again: whoever is running with it runs on.
    if (std::exchange(_fighterId, fighter->Id) != fighter->Id) _running = false;
    _positionIndex = position;

    const auto looks = GameServices::GetService<HeroLooks>();
    const Bridge::PlayerSkin skin = looks->GetSkin(_fighterId);
    const Bridge::PlayerMount mount = looks->GetMount(_fighterId, GameServices::GetCurrentTimestamp());
    _gender = skin.GetGender();
    _isMountedSwitch->SetState(mount.Id.Value != 0);

    if (_heroRenderer) {
        _heroRenderer->Setup(skin, mount, _fighterId);
        _heroRenderer->EnableRendering(_offScreenDisabler && !_offScreenDisabler->IsOffScreen());
        _heroRenderer->SetupEmotion(emotion);
        ResetAnimators("setup");
    }
    if (_skarrowDataLoader)
        _skarrowDataLoader->Load(skin, _fighterId, RenderContext::BattleMiniature, mount,
                                 Late([this](SkarrowRendererInstance& instance) {
                                     _skarrowInstance = &instance;
                                     _gender = instance.Gender();
                                     ResetAnimators("setup");
                                 }));
}

void BattleHeroAnimator::Clear() {
    _fighterId = 0;
    _skarrowInstance = nullptr;
    if (_heroRenderer) _heroRenderer->Clear();
    if (_skarrowDataLoader) _skarrowDataLoader->Clear();
}

void BattleHeroAnimator::OnDisable() {
    _isAttacking = false;
    _attackPerformedCallbacks.clear();
    if (_mover) _mover->SetWorldPosition(_initialPositionTransform->WorldPosition());
}

SkarrowWeaponType BattleHeroAnimator::WeaponType() const {
    return _skarrowInstance ? _skarrowInstance->WeaponType() : SkarrowWeaponType::Undefined;
}

bool BattleHeroAnimator::IsVisible() const {
    const auto camera = Camera::Main();
    if (!camera) return false;
    return _heroRenderer ? _heroRenderer->IsVisible(*camera) : _skarrowInstance && _skarrowInstance->IsVisible(*camera);
}

bool BattleHeroAnimator::IsAway() const {
    return _mover && (_mover->WorldPosition() - _initialPositionTransform->WorldPosition()).Length() > 1;
}

void BattleHeroAnimator::ResetAnimators(std::string_view reason) {
    if (!Object().IsActiveInHierarchy()) return;
    if (_isAttacking)
        return Log().Info(fmt::format("not resetting animators, attacking ({0}) fighter id: {1}", reason, _fighterId));

    if (_heroRenderer) {
        _heroRenderer->Run(_running);
        _heroRenderer->Attack(false);
        _heroRenderer->GetHit(false);
        _heroRenderer->SetupEmotion(_emotion);
    }
    if (_skarrowInstance) {
        _skarrowInstance->Attack(false);
        _skarrowInstance->GetHit(false, SkarrowWeaponType::Undefined);
    }
}

void BattleHeroAnimator::SetRunning(bool isRunning) {
    _running = isRunning;
    ResetAnimators("run");
}

void BattleHeroAnimator::GetHit() {
    ResetAnimators("get hit");
    if (!_isAttacking && _heroRenderer) _heroRenderer->GetHit(true);
}

void BattleHeroAnimator::GetHit(SkarrowWeaponType weaponType) {
    ResetAnimators("get hit");
    if (!_isAttacking && _skarrowInstance) _skarrowInstance->GetHit(true, weaponType);
}

// ---- The attack

void BattleHeroAnimator::PerformAttack(int positionIndex, Vector2 targetPosition, Callback<> onFinish) {
    if (_isAttacking) return _attackPerformedCallbacks.push_back(std::move(onFinish));
    // The view may move before the hero arrives, so the target is kept as seen from the hero's own place.
    const auto start = LateUntilDisabled([=, this, target = Object().FromWorld(targetPosition)] {
        StartAttack(positionIndex, Object().ToWorld(target), onFinish);
    });
    if (_heroRenderer) _heroRenderer->AfterLoading(start);
    if (_skarrowDataLoader) _skarrowDataLoader->AfterLoading(start);
}

void BattleHeroAnimator::StartAttack(int positionIndex, Vector2 targetPosition, Callback<> onFinish) {
    if (_isAttacking) return _attackPerformedCallbacks.push_back(std::move(onFinish));
    Log().Info(fmt::format("performing attack by {0} from position {1} on target ({2}) at: ({3:.1f}, {4:.1f})",
                           _fighterId, _positionIndex, positionIndex, targetPosition.X, targetPosition.Y));
    if (_offScreenDisabler) _offScreenDisabler->ForceEnable();
    ResetAnimators("perform attack");
    _isAttacking = true;
    _attackPerformedCallbacks = {std::move(onFinish)};
    _runBack.Stop();
    _move.Finish();

    if (const auto mover = Mover()) {
        _mover = mover;
        const auto target = [this, point = Object().FromWorld(targetPosition)] { return Object().ToWorld(point); };
        RunUntilDisabled(
            _move, Sequence(MoveTo(target, _attackSettings->AttackToDuration), Late(&BattleHeroAnimator::OnArrival)));
    } else {
        OnArrival();
    }
    if (_heroRenderer) _heroRenderer->Attack(true);
    if (_skarrowInstance) _skarrowInstance->Attack(true);

    if (_attackSound) _attackSound->Play();
    if (const auto voice = _gender == PlayerGender::Male && _attackMaleSound ? _attackMaleSound : _attackFemaleSound)
        voice->Play();
}

void BattleHeroAnimator::OnArrival() {
    Log().Info(fmt::format("attack performed by {0}", _fighterId));
    for (const Callback<>& hit : std::exchange(_attackPerformedCallbacks, {})) hit();
    _isAttacking = false;
    ResetAnimators("attack performed");
    if (_offScreenDisabler) _offScreenDisabler->ClearForced();

    if (!_mover) return;
    RunUntilDisabled(_runBack, After(_attackSettings->AttackDuration, [this] {
                         const auto home = [this] { return _initialPositionTransform->WorldPosition(); };
                         RunUntilDisabled(_move, MoveTo(home, _attackSettings->AttackBackDuration));
                     }));
}

Ref<SceneObject> BattleHeroAnimator::Mover() const {
    if (_heroRenderer) return &_heroRenderer->Object();
    return WeaponType() == SkarrowWeaponType::Melee ? &_skarrowInstance->Object() : nullptr;
}

Routine BattleHeroAnimator::MoveTo(std::function<Vector2()> worldPosition, double seconds) {
    const Vector2 from = _mover->LocalPosition();
    const auto move = [&](float way) {
        _mover->SetLocalPosition(Lerp(from, _mover->Parent()->FromWorld(worldPosition()), way));
    };
    co_await Tween(seconds, move);
}

}  // namespace Velmora
