/*
 * Owns one figure of the last look's gender and passes looks, motions and questions on to it.
 * Setup stores the gender and the look, then Instance makes the figure from its template. If the
 * template cannot be loaded there is no figure, and the next call of Instance tries again. A
 * change of the shown player's look comes back into Setup.
 */
#include "client/hero/figure/HeroRenderer.h"

#include "client/hero/figure/Cosmetics.h"
#include "client/hero/figure/HeroRendererInstance.h"
#include "engine/content/Registered.h"
#include "framework/ui/templates/ResourceManager.h"

namespace Velmora {

namespace {

const Registered<HeroRenderer> registered;

void Destroy(const Ref<HeroRendererInstance>& instance) {
    if (instance) ResourceManager::Destroy(&instance->Object());
}

}  // namespace

void HeroRenderer::OnWake() {
    Listen<SkinChangedEventData>([this](const SkinChangedEventData& changed) {
        if (_shown && _shown->PlayerId != 0 && changed.PlayerId == _shown->PlayerId)
            Setup(changed.Skin, changed.Mount, changed.PlayerId);
    });
}

void HeroRenderer::Setup(const std::optional<Bridge::PlayerSkin>& skin, const Bridge::PlayerMount& mount,
                         std::int64_t playerId) {
    const auto gender = skin ? std::optional(skin->GetGender()) : std::nullopt;
    // The other gender needs another template, so the old figure goes. Clear also empties _shown,
    // so this must come before the new look is stored. A missing look gives no gender and clears
    // in the same way.
    if (std::exchange(_gender, gender) != gender) Clear();
    if (!skin) return;
    _shown = {playerId, *skin, mount};
    if (!Instance()) return;
    _instance->DisableRenderingOnSetup = _disableRenderingOnSetup;
    _instance->Setup(*skin, mount, playerId);
    // If the figure was off, its OnEnable now starts the dressing, so it must have its look by
    // then.
    _instance->Object().SetActive(true);
}

void HeroRenderer::Clear() {
    Destroy(_instance);
    _shown.reset();
}

Ref<HeroRendererInstance> HeroRenderer::Instance() {
    if (!_instance && _gender) MakeInstance();
    return _instance;
}

void HeroRenderer::MakeInstance() {
    const bool isMale = _gender == PlayerGender::Male;
    const Template source = Template::Load(isMale ? _male : _female);
    if (!source) return;
    const Ref<SceneObject> copy = ResourceManager::Instantiate(source, isMale ? *_maleParent : *_femaleParent);
    _instance = copy->Get<HeroRendererInstance>();
    // Battle mode, scale and emotion are set before the copy is switched on below.
    _instance->Init(_isBattle);
    _instance->RidersScale = _ridersScale;
    _instance->SetupEmotion(_emotion);
    copy->SetActive(true);
    if (const AssetRef pieces = Cosmetics::SharedBundle(); pieces && pieces->IsStandIn())
        pieces->OnUpdated(Late(_sharperPieces, &HeroRenderer::TakeSharperPieces));
}

void HeroRenderer::TakeSharperPieces() {
    // The figure is made anew because its own pieces come from the bundle. The look is copied,
    // since Setup writes _shown while it still reads the mount through a reference.
    Destroy(_instance);
    if (const auto shown = _shown) Setup(shown->Skin, shown->Mount, shown->PlayerId);
}

bool HeroRenderer::IsLoading() { return !Instance() || _instance->IsLoading(); }

bool HeroRenderer::ElementsLoadedSuccessfully() { return Instance() && _instance->ElementsLoadedSuccessfully(); }

bool HeroRenderer::UsesStandIns() {
    const AssetRef pieces = Cosmetics::SharedBundle();
    return (pieces && pieces->IsStandIn()) || (_instance && _instance->UsesStandIns());
}

void HeroRenderer::AfterLoading(Callback<> action) { Component::Run(CallAfterLoading(std::move(action))); }

Routine HeroRenderer::CallAfterLoading(Callback<> action) {
    // Each check goes through Instance(), so waiting also retries a figure that could not be made.
    // An action that is no longer live ends the wait, which could otherwise go on without end.
    co_await Until([&] { return !action.IsLive() || !IsLoading(); });
    action();
}

void HeroRenderer::SetupEmotion(AvatarEmotion emotion) {
    // Kept here for the next figure that MakeInstance makes. Run, Attack and GetHit keep nothing,
    // so without a figure they have no effect.
    _emotion = emotion;
    if (_instance) _instance->SetupEmotion(emotion);
}

void HeroRenderer::Run(bool run) {
    if (_instance) _instance->Run(run);
}

void HeroRenderer::Attack(bool attack) {
    if (_instance) _instance->Attack(attack);
}

void HeroRenderer::GetHit(bool hit) {
    if (_instance) _instance->GetHit(hit);
}

void HeroRenderer::EnableRendering(bool enabled) {
    if (_instance) _instance->EnableRendering(enabled);
}

Ref<Animator> HeroRenderer::Animator() { return _instance ? _instance->Animator() : nullptr; }

bool HeroRenderer::IsVisible(const Camera& camera) { return _instance && _instance->IsVisible(camera); }

}  // namespace Velmora
