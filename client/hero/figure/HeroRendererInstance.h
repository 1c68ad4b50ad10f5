#pragma once
#include "client/hero/figure/HeroAnimator.h"
#include "client/hero/figure/HeroLookSettings.h"
#include "client/hero/figure/LoadedHeroElement.h"
#include "engine/effects/SpriteRenderer.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/player/PlayerMount.h"
#include "game/model/player/PlayerSkin.h"

namespace Velmora {

class HeroLookChangedSounds;
class RigSkinner;

// The rigged figure of one gender, which a HeroRenderer makes. It wears the look that was wanted last: it loads what
// differs and puts all of it on at once. While it is switched off, a change waits.
class HeroRendererInstance : public Component {
public:
    void Init(bool isBattle) { _heroAnimator->Setup(_gender, isBattle); }
    void Setup(const Bridge::PlayerSkin& skin, const Bridge::PlayerMount& mount, std::int64_t playerId);
    void Clear();  // gives up a change that is still to come

    bool IsLoading() const { return _isLoading; }
    bool ElementsLoadedSuccessfully() const;
    bool UsesStandIns() const;  // shipped files of items, which sharper ones are to replace

    void SetupEmotion(AvatarEmotion emotion) { _heroAnimator->SetEmotion(emotion); }
    void Run(bool run) { _heroAnimator->Run(run); }
    void Attack(bool attack) { _heroAnimator->Attack(attack); }
    void GetHit(bool hit) { _heroAnimator->GetHit(hit); }
    void EnableRendering(bool enabled) { _heroAnimator->Object().SetActive(enabled); }
    Ref<Engine::Animator> Animator() const { return _heroAnimator->Animator(); }
    Ref<HeroLookChangedSounds> Sounds() const;

    bool IsVisible(const Camera& camera) const;  // all of his skin
    Vector2 FacePosition() const { return _face->WorldPosition(); }

    bool DisableRenderingOnSetup = true;  // hidden during a change
    std::int64_t PlayerId = 0;            // for the log
    float RidersScale = 1;                // of the whole figure, while a mount is to be seen

protected:
    void OnEnable() override;

private:
    using Choices = std::vector<LoadedHeroElement::Choice>;
    struct Look {
        Bridge::PlayerSkin Skin;
        Bridge::PlayerMount Mount;
    };

    std::uint64_t WantedId(const LoadedHeroElement& element) const;
    Choices WantedChoices() const;
    bool IsChangeRequired() const;
    void BeginChange();
    Routine Dress();
    void Show(const LoadedHeroElement& element);
    void TellSounds();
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
    Ref<MultiSwitch> _rendering = Field("_rendering");
    PlayerGender _gender = Field("_gender");
    Ref<MultiSwitch> _earsSwitch = Field("_earsSwitch");

    std::array<LoadedHeroElement, 8> _elements{
        LoadedHeroElement(SkinType::Armor), LoadedHeroElement(SkinType::ExtraSkin), LoadedHeroElement(SkinType::Hair),
        LoadedHeroElement(SkinType::Eyes),  LoadedHeroElement(SkinType::FaceAdd),   LoadedHeroElement(SkinType::Weapon),
        LoadedHeroElement(SkinType::Mount), LoadedHeroElement(SkinType::SkinColor)};
    std::optional<Look> _wanted;
    Choices _beingLoaded;
    bool _isLoading = false;
    Latest _dressing;
    std::map<SkinType, Latest> _sharperFiles;
};

}  // namespace Velmora
