#pragma once
#include "client/battle/scene/BattleHeroAnimator.h"

namespace Velmora {

// One place of a battle scene, and the fighter who stands on it. Its template is Widgets/Battle/Hero.
class BattleHero : public Component {
public:
    void Setup(const BattleData::Fighter* fighter, int position, AvatarEmotion emotion);  // null: nobody
    void SetupInitialPosition(Vector2 worldPosition) { _heroAnimator->SetupInitialPosition(worldPosition); }

    void PerformAttack(int positionIndex, Vector2 targetPosition, Callback<> onFinish) {
        _heroAnimator->PerformAttack(positionIndex, targetPosition, std::move(onFinish));
    }
    void GetHit() { _heroAnimator->GetHit(); }
    void GetHit(SkarrowWeaponType weaponType) { _heroAnimator->GetHit(weaponType); }
    void SetRunning(bool isRunning) { _heroAnimator->SetRunning(isRunning); }

    std::int64_t FighterId() const { return _heroAnimator->FighterId(); }
    int PositionIndex() const { return _heroAnimator->PositionIndex(); }
    SkarrowWeaponType WeaponType() const { return _heroAnimator->WeaponType(); }
    Vector2 AttackSpot() const { return _attackSpot->WorldPosition(); }  // where the attackers run to
    Ref<BattleHeroAnimator> BattleHeroPosition() const { return _heroAnimator; }

private:
    Ref<BattleHeroAnimator> _heroAnimator = Field("_heroAnimator", SameObject);
    Ref<SceneObject> _attackSpot = Field("_attackSpot");
    Ref<HeroOffScreenDisabler> _offScreenDisabler = Field("_offScreenDisabler", Optional);
    Ref<MultiSwitch> _isPlayerHeroSwitch = Field("_isPlayerHeroSwitch");
    std::optional<PlayerGender> _gender;
};

}  // namespace Velmora
