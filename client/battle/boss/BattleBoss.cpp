#include "client/battle/boss/BattleBoss.h"

#include "engine/content/Registered.h"

namespace Velmora {

namespace {

const Registered<BattleBoss> registered;
const Registered<DrevikBattleBoss> registeredOfKestrow;
const Registered<BossEventLoader> registeredLoader;

void PutUnder(const Ref<SceneObject>& object, const Ref<SceneObject>& parent) {
    if (!object || !parent) return;
    object->SetParent(*parent);
    object->SetLocalPosition({});
    object->Placement.Scale = {1, 1};
    object->SetWorldRotation(0);
}

}  // namespace

void BattleBoss::GetHit() {
    if (!_animator) return;
    _animator->ResetTrigger("hit");
    _animator->SetTrigger("hit");
}

void BattleBoss::ChangeEmotion(int state) { _emotion->SetState(state); }

void BattleBoss::ChangeBodyActive(bool isActive) {
    if (_body) _body->SetActive(isActive);
}

void BattleBoss::SetParent(const Ref<SceneObject>& parent) { PutUnder(&Object(), parent); }

void BattleBoss::SetBodyParent(const Ref<SceneObject>& parent) { PutUnder(_body, parent); }

void BattleBoss::ApplyCritTransform() {
    if (!_critTransform) return;
    Object().SetLocalPosition(_critTransform->LocalPosition());
    Object().Placement.Scale = _critTransform->Placement.Scale;
    Object().SetWorldRotation(_critTransform->WorldRotation());
}

}  // namespace Velmora
