/*
 * Puts one loaded element on the figure: Show routes it by its type to a sprite library on the
 * skinner, a template hung on a slot, or colours on renderers. What lacks a file or an item takes
 * its default from _settings, while the extra skin and the mount have none and leave their slots
 * empty. A mount also changes the animator's clips and the scale of the whole figure.
 */
#include "client/hero/figure/HeroRig.h"

#include "client/hero/figure/LoadedHeroElement.h"
#include "client/hero/figure/RendererExtensions.h"
#include "client/hero/figure/RigSkinner.h"
#include "engine/base/ParseColor.h"
#include "engine/motion/Animator.h"
#include "framework/ui/templates/ResourceManager.h"

namespace Velmora {

namespace {

// Every renderer is coloured even when ParseColor finds no colour, so the tint of the former item
// does not stay behind.
void Tint(const std::vector<Ref<SpriteRenderer>>& renderers, const Bridge::StaticSkin* item, const Color& fallback) {
    const Color color = ParseColor(item ? item->Color1.Value : "").value_or(fallback);
    for (const Ref<SpriteRenderer>& renderer : renderers) renderer->SetColor(color);
}

// Replaces what hangs there. The answer is missing without a template.
Ref<SceneObject> Hang(const Template& source, SceneObject& slot, bool keepAnimating) {
    // Emptied before the template is tested, so an empty template takes the old thing off.
    slot.DestroyChildren();
    if (!source) return nullptr;
    const Ref<SceneObject> copy = ResourceManager::Instantiate(source, slot);
    // The copy sits at the slot's own origin, unturned and unscaled, whatever placement its
    // template had.
    copy->Placement.Position = {};
    copy->Placement.Rotation = 0;
    copy->Placement.Scale = {1, 1};
    if (const auto animator = copy->Get<Animator>()) animator->SetEnabled(keepAnimating);
    copy->SetActive(true);
    return copy;
}

}  // namespace

void HeroRig::Show(const LoadedHeroElement& element) {
    const AssetRef& file = element.File();
    const Bridge::StaticSkin* item = element.Item();
    // PutOn drops a file that failed, so a failed item ends up as the default too.
    const auto dress = [&](const HeroLookSettings::Library& fallback) {
        _skinner->Replace(element.Type, file ? file->GetAsset<SpriteLibrary>() : fallback);
    };
    switch (element.Type) {
        case SkinType::Armor: return dress(_settings.DefaultArmor);
        case SkinType::Eyes: return dress(_settings.DefaultEyes);
        case SkinType::Hair:
            dress(_settings.DefaultHair);
            Tint(_hairRenderers, item, _settings.DefaultHairColor);
            // Ears show unless a hair item hides them, so the default hair shows them.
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

void HeroRig::ShowSkinColor(const Bridge::StaticSkin* item) {
    // Each tone falls back by itself: an item with only Color1 readable keeps the default shadow.
    const SpriteRenderer::Tones tones{
        .Shadow = ParseColor(item ? item->Color2.Value : "").value_or(_settings.DefaultSkinColor2),
        .Highlight = ParseColor(item ? item->Color1.Value : "").value_or(_settings.DefaultSkinColor1)};
    for (const Ref<SpriteRenderer>& renderer : _skinRenderers) renderer->SetTones(tones);
}

void HeroRig::ShowMount(const LoadedHeroElement& element) {
    if (!_mountSlot) return;
    _heroAnimator->UpdateAnimator(_gender, 0, nullptr);  // its clips hold on to the old mount
    const AssetRef& file = element.File();
    const Ref<SceneObject> mount = Hang(file ? file->GetAsset<Template>() : Template(), *_mountSlot, _keepAnimating);
    // Item() is not null here: a file is only loaded for a known item, and a failed one leaves no
    // mount.
    if (mount) _heroAnimator->UpdateAnimator(_gender, element.Item()->Id.Value, mount);
    // RidersScale 0.8 makes a rider 0.8 times as large; taking the mount off goes back to 1.
    Object().Placement.Scale = Vector2{1, 1} * (mount ? RidersScale : 1);
}

bool HeroRig::IsVisible(const Camera& camera) const {
    // all_of is true for an empty list, so a figure without skin renderers has to be ruled out
    // first.
    return !_skinRenderers.empty() && std::ranges::all_of(_skinRenderers, [&](const Ref<SpriteRenderer>& renderer) {
        return RendererExtensions::IsVisibleFrom(*renderer, camera);
    });
}

}  // namespace Velmora
