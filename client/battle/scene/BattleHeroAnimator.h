#pragma once
#include "client/hero/figure/AvatarEmotion.h"
#include "client/hero/figure/SkarrowRendererData.h"
#include "engine/scene/Callback.h"
#include "framework/ui/audio/PlayAudio.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/battle/BattleData.h"

namespace Velmora {

class HeroOffScreenDisabler;
class HeroRenderer;
class SkarrowDataLoader;
class SkarrowRendererInstance;

// In seconds.
struct BattleHeroAnimationSettings {
    float AttackToDuration = Field("_attackToDuration", 0.5f);      // from home to the target
    float AttackDuration = Field("_attackDuration", 0.26f);         // the stay there
    float AttackBackDuration = Field("_attackBackDuration", 0.3f);  // home again
};

// The figure on one place of a battle scene, of either product: it runs at its target, strikes, and runs back.
class BattleHeroAnimator : public Component {
public:
    void Setup(const BattleData::Fighter* fighter, int position, AvatarEmotion emotion);  // null: nobody
    void SetupInitialPosition(Vector2 worldPosition) { Object().SetWorldPosition(worldPosition); }

    // Waits for a figure that is loading. During another attack it is not played, and `onFinish` comes when that attack
    // lands.
    void PerformAttack(int positionIndex, Vector2 targetPosition, Callback<> onFinish);
    void GetHit();  // a fighter who attacks does not flinch
    void GetHit(SkarrowWeaponType weaponType);
    void SetRunning(bool isRunning);

    std::int64_t FighterId() const { return _fighterId; }  // 0: nobody
    int PositionIndex() const { return _positionIndex; }
    SkarrowWeaponType WeaponType() const;
    Ref<SceneObject> UIOverlayTransform() const { return _uiOverLayTransform; }
    bool IsVisible() const;
    bool IsAway() const;  // on the way to an opponent, or back

protected:
    void OnDisable() override;

private:
    void Clear();
    void ResetAnimators(std::string_view reason);
    void StartAttack(int positionIndex, Vector2 targetPosition, Callback<> onFinish);
    void OnArrival();
    Ref<SceneObject> Mover() const;  // missing for a fighter who shoots and stays
    Routine MoveTo(std::function<Vector2()> worldPosition, double seconds);

    Ref<HeroRenderer> _heroRenderer = Field("_heroRenderer", Optional);
    Ref<SkarrowDataLoader> _skarrowDataLoader = Field("_skarrowDataLoader", Optional);
    Ref<HeroOffScreenDisabler> _offScreenDisabler = Field("_offScreenDisabler", Optional);
    Ref<PlayAudio> _attackSound = Field("_attackSound", Optional);
    Ref<PlayAudio> _attackMaleSound = Field("_attackMaleSound", Optional);
    Ref<PlayAudio> _attackFemaleSound = Field("_attackFemaleSound", Optional);
    std::shared_ptr<const BattleHeroAnimationSettings> _attackSettings = Field("_attackSettings");
    Ref<SceneObject> _initialPositionTransform = Field("_initialPositionTransform");  // must not hang on what runs
    Ref<SceneObject> _uiOverLayTransform = Field("_uiOverLayTransform");
    Ref<MultiSwitch> _isMountedSwitch = Field("_isMountedSwitch", Optional);  // a rider's plate hangs higher

    std::int64_t _fighterId = 0;
    int _positionIndex = 0;
    AvatarEmotion _emotion = AvatarEmotion::Normal;
    PlayerGender _gender = PlayerGender::Male;
    Ref<SkarrowRendererInstance> _skarrowInstance;  // once it has loaded
    bool _running = false, _isAttacking = false;
    std::vector<Callback<>> _attackPerformedCallbacks;
    Ref<SceneObject> _mover;  // of the latest attack that moved
    Latest _move, _runBack;
};

}  // namespace Velmora
