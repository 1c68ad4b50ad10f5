#include "client/hero/figure/HeroRendererInstance.h"

#include "client/hero/figure/Cosmetics.h"
#include "client/hero/figure/HeroLookChangedSounds.h"
#include "client/hero/figure/RendererExtensions.h"
#include "client/hero/figure/RigSkinner.h"
#include "client/shell/GameServices.h"
#include "engine/base/ParseColor.h"
#include "engine/content/Registered.h"
#include "engine/motion/Animator.h"
#include "framework/ui/templates/ResourceManager.h"

namespace Velmora {

namespace {

const Registered<HeroRendererInstance> registered;

void Tint(const std::vector<Ref<SpriteRenderer>>& renderers, const Bridge::StaticSkin* item, const Color& fallback) {
    const Color color = ParseColor(item ? item->Color1.Value : "").value_or(fallback);
    for (const Ref<SpriteRenderer>& renderer : renderers) renderer->SetColor(color);
}

// In the place of what hangs there. Missing without a template.
Ref<SceneObject> Hang(const Template& source, SceneObject& slot, bool keepAnimating) {
    slot.DestroyChildren();
    if (!source) return nullptr;
    const Ref<SceneObject> copy = ResourceManager::Instantiate(source, slot);
    copy->Placement.Position = {};
    copy->Placement.Rotation = 0;
    copy->Placement.Scale = {1, 1};
    if (const auto animator = copy->Get<Animator>()) animator->SetEnabled(keepAnimating);
    copy->SetActive(true);
    return copy;
}

}  // namespace

void HeroRendererInstance::Setup(const Bridge::PlayerSkin& skin, const Bridge::PlayerMount& mount,
                                 std::int64_t playerId) {
    if (std::exchange(PlayerId, playerId) != playerId)
        if (const auto sounds = Sounds()) sounds->Forget();
    _wanted = {skin, mount};
    // Each update of a player sets him up again, which must not keep a slow load from ever ending.
    if (!_dressing.IsRunning() || WantedChoices() != _beingLoaded) BeginChange();
}

void HeroRendererInstance::Clear() {
    _wanted.reset();
    BeginChange();
}

void HeroRendererInstance::OnEnable() {
    if (!_wanted) return;
    TellSounds();  // they have forgotten it
    BeginChange();
}

void HeroRendererInstance::BeginChange() {
    _dressing.Stop();
    _isLoading = IsChangeRequired();
    if (_isLoading) {
        _beingLoaded = WantedChoices();
        if (DisableRenderingOnSetup) _rendering->SetState(false);
        if (IsEnabled()) RunUntilDisabled(_dressing, Dress());
        return;
    }
    for (LoadedHeroElement& element : _elements) element.GiveUpLoad();
    _rendering->SetState(true);
}

Routine HeroRendererInstance::Dress() {
    co_await Frames(2);
    std::vector<LoadedHeroElement*> changed;
    for (LoadedHeroElement& element : _elements) {
        if (element.Wears(WantedId(element))) {
            element.GiveUpLoad();
        } else {
            element.Load(WantedId(element), _gender);
            changed.push_back(&element);
        }
    }
    co_await Until([this] { return std::ranges::all_of(_elements, &LoadedHeroElement::HasArrived); });

    for (LoadedHeroElement* element : changed) {
        element->PutOn(PlayerId);
        Show(*element);
        const Callback<> showAgain = Late(_sharperFiles[element->Type], [this, element] { Show(*element); });
        if (element->File()) element->File()->OnUpdated(showAgain);
    }
    TellSounds();
    _isLoading = false;
    _rendering->SetState(true);
}

std::uint64_t HeroRendererInstance::WantedId(const LoadedHeroElement& element) const {
    if (element.Type == SkinType::Mount)
        return _wanted->Mount.IsActive(GameServices::GetCurrentTimestamp()) ? _wanted->Mount.Id.Value : 0;
    if (element.Type != SkinType::ExtraSkin) return _wanted->Skin.GetSkinId(element.Type);
    const auto armor = Cosmetics::FindItem(_wanted->Skin.ArmorId);
    return armor ? armor->AdditionalSkin.Value : 0;
}

HeroRendererInstance::Choices HeroRendererInstance::WantedChoices() const {
    Choices choices;
    for (const LoadedHeroElement& element : _elements)
        choices.push_back(LoadedHeroElement::ChoiceOf(WantedId(element)));
    return choices;
}

bool HeroRendererInstance::IsChangeRequired() const {
    return _wanted && !std::ranges::all_of(_elements, [this](const auto& one) { return one.Wears(WantedId(one)); });
}

void HeroRendererInstance::Show(const LoadedHeroElement& element) {
    const AssetRef& file = element.File();
    const Bridge::StaticSkin* item = element.Item();
    const auto dress = [&](const HeroLookSettings::Library& fallback) {
        _skinner->Replace(element.Type, file ? file->GetAsset<SpriteLibrary>() : fallback);
    };
    switch (element.Type) {
        case SkinType::Armor: return dress(_settings.DefaultArmor);
        case SkinType::Eyes: return dress(_settings.DefaultEyes);
        case SkinType::Hair:
            dress(_settings.DefaultHair);
            Tint(_hairRenderers, item, _settings.DefaultHairColor);
            return _earsSwitch->SetState(!item || !item->HideEars.Value);
        case SkinType::FaceAdd:
            dress(_settings.DefaultFaceAdd);
            return Tint(_faceAddRenderers, item, _settings.DefaultFaceAddColor);
        case SkinType::Weapon:
            Hang(file ? file->GetAsset<Template>() : _settings.DefaultWeapon, *_weaponSlot, _keepAnimating);
            return;
        case SkinType::ExtraSkin:
            Hang(file ? file->GetAsset<Template>() : Template(), *_backArmorSlot, _keepAnimating);
            return;
        case SkinType::Mount: return ShowMount(element);
        default: return ShowSkinColor(item);
    }
}

void HeroRendererInstance::ShowSkinColor(const Bridge::StaticSkin* item) {
    const SpriteRenderer::Tones tones{
        .Shadow = ParseColor(item ? item->Color2.Value : "").value_or(_settings.DefaultSkinColor2),
        .Highlight = ParseColor(item ? item->Color1.Value : "").value_or(_settings.DefaultSkinColor1)};
    for (const Ref<SpriteRenderer>& renderer : _skinRenderers) renderer->SetTones(tones);
}

void HeroRendererInstance::ShowMount(const LoadedHeroElement& element) {
    if (!_mountSlot) return;
    _heroAnimator->UpdateAnimator(_gender, 0, nullptr);  // its clips hold on to the mount that goes
    const AssetRef& file = element.File();
    const Ref<SceneObject> mount = Hang(file ? file->GetAsset<Template>() : Template(), *_mountSlot, _keepAnimating);
    if (mount) _heroAnimator->UpdateAnimator(_gender, element.Item()->Id.Value, mount);
    Object().Placement.Scale = Vector2{1, 1} * (mount ? RidersScale : 1);
}

Ref<HeroLookChangedSounds> HeroRendererInstance::Sounds() const { return Object().Get<HeroLookChangedSounds>(); }

// Unless what he wears is about to go: then that is no look to compare the next one with.
void HeroRendererInstance::TellSounds() {
    const Ref<HeroLookChangedSounds> sounds = Sounds();
    if (!sounds || IsChangeRequired()) return;
    sounds->BeginChange();
    for (const LoadedHeroElement& element : _elements) {
        const Bridge::StaticSkin* item = element.Item();
        const std::uint64_t itemId = item ? item->Id.Value : 0, fileId = item ? item->GetAsset(_gender) : 0;
        const bool goesByItem = element.Type == SkinType::Weapon || element.Type == SkinType::SkinColor;
        sounds->Hear(element.Type, goesByItem ? itemId : fileId, item ? item->Color1.Value : "");
    }
}

bool HeroRendererInstance::ElementsLoadedSuccessfully() const {
    return !_isLoading && std::ranges::all_of(_elements, &LoadedHeroElement::IsSuccessfullyLoaded);
}

bool HeroRendererInstance::UsesStandIns() const {
    return std::ranges::any_of(_elements, [](const auto& one) { return one.File() && one.File()->IsStandIn(); });
}

bool HeroRendererInstance::IsVisible(const Camera& camera) const {
    return !_skinRenderers.empty() && std::ranges::all_of(_skinRenderers, [&](const Ref<SpriteRenderer>& renderer) {
        return RendererExtensions::IsVisibleFrom(*renderer, camera);
    });
}

}  // namespace Velmora
