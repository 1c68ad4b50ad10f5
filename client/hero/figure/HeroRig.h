#pragma once
#include "client/hero/figure/HeroAnimator.h"
#include "client/hero/figure/HeroLookSettings.h"
#include "engine/effects/SpriteRenderer.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

class LoadedHeroElement;
class RigSkinner;

// A rigged figure of one gender: how it moves, and how each thing that it wears looks on it.
class HeroRig : public Component {
public:
    void Init(bool isBattle) { _heroAnimator->Setup(_gender, isBattle); }

    void SetupEmotion(AvatarEmotion emotion) { _heroAnimator->SetEmotion(emotion); }
    void Run(bool run) { _heroAnimator->Run(run); }
    void Attack(bool attack) { _heroAnimator->Attack(attack); }
    void GetHit(bool hit) { _heroAnimator->GetHit(hit); }
    void EnableRendering(bool enabled) { _heroAnimator->Object().SetActive(enabled); }
    Ref<Engine::Animator> Animator() const { return _heroAnimator->Animator(); }

    bool IsVisible(const Camera& camera) const;  // all of the skin
    Vector2 FacePosition() const { return _face->WorldPosition(); }

    float RidersScale = 1;  // of the whole figure, while a mount is to be seen

protected:
    PlayerGender Gender() const { return _gender; }
    void Show(const LoadedHeroElement& element);  // replaces what it wore of that kind

private:
    void ShowSkinColor(const Bridge::StaticSkin* item);
    void ShowMount(const LoadedHeroElement& element);

    Ref<HeroAnimator> _heroAnimator = Field("_heroAnimator", Optional);
    Ref<RigSkinner> _skinner = Field("_skinner");
    std::vector<Ref<SpriteRenderer>> _skinRenderers = Field("_skinRenderers");
    std::vector<Ref<SpriteRenderer>> _hairRenderers = Field("_hairRenderers");
    std::vector<Ref<SpriteRenderer>> _faceAddRenderers = Field("_faceAddRenderers");
    Ref<SceneObject> _weaponSlot = Field("_weaponSlot"), _backArmorSlot = Field("_backArmorSlot");
    Ref<SceneObject> _mountSlot = Field("_mountSlot", Optional);
    Ref<SceneObject> _face = Field("_face");
    bool _keepAnimating = Field("_keepAnimating", true);  // the animators of what hangs on the slots
    const HeroLookSettings _settings = Field("_settings").As<HeroLookSettings>();
    PlayerGender _gender = Field("_gender");
    Ref<MultiSwitch> _earsSwitch = Field("_earsSwitch");
};

}  // namespace Velmora
