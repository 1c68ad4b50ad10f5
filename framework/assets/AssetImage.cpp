/*
 * Shows a sprite that arrives later, with a loading switch meanwhile and a fade on arrival if
 * wanted. A request clears the former picture, keeps the new handle in _asset and has Show called
 * on completion and on later updates. EndLoad drops the handle, and setting a sprite directly goes
 * through it too, which ends the load under way.
 */
#include "framework/assets/AssetImage.h"

#include "engine/content/Registered.h"
#include "engine/motion/Tween.h"
#include "framework/assets/AssetsLoader.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Tessane {

static const Registered<AssetImage> registered;

void AssetImage::LoadAssetAsync(std::uint64_t id, Callback<Sprite> onLoaded, AssetRef handle) {
    if (!Services::Initialized()) return;
    const auto assets = Services::Core()->TryGetService<AssetsLoader>();
    // Asking again for the same id changes nothing, and the new callback is not kept. After a
    // failure _asset is empty, so the same id is loaded anew.
    if (!assets || (_asset && _asset->Info().ID == id)) return;

    Clear();  // the former item must not stand beside the new one's name and price
    _onLoaded = std::move(onLoaded);
    _loading->SetState(true);
    if (!handle) handle = assets->LoadAssetAsync(id);
    // Must be set before the callbacks are added, because Show reads it and may run inside
    // OnCompleted.
    _asset = handle;
    const Callback<> arrived = Late(_arrival, &AssetImage::Show);
    handle->OnUpdated(arrived);
    handle->OnCompleted(arrived);  // last: a cached asset answers at once
}

void AssetImage::LoadAssetAsync(AssetRef handle, Callback<Sprite> onLoaded) {
    const std::uint64_t id = handle ? handle->Info().ID : 0;
    LoadAssetAsync(id, std::move(onLoaded), std::move(handle));
}

void AssetImage::SetSprite(Sprite sprite) {
    if (sprite && _fadeIn) {  // it may be waiting, unseen, to fade in
        _fade.Stop();
        SetAlpha(_defaultAlpha);
    }
    EndLoad();
    TessaneImage::SetSprite(std::move(sprite));
}

void AssetImage::ReleaseAssets() {
    EndLoad();
    _fade.Stop();
    // With a fade the image waits at alpha 0, from which Show brings it up to _defaultAlpha.
    SetColor({1, 1, 1, _fadeIn ? 0 : _defaultAlpha});
}

void AssetImage::Clear() {
    ReleaseAssets();
    SetSprite({});
}

void AssetImage::Draw(Painter& painter, const Visual& visual) {
    if (GetSprite()) TessaneImage::Draw(painter, visual);
}

void AssetImage::Show() {
    // Read before EndLoad below can empty _asset. After a failure the sprite is empty, and
    // _onLoaded still gets it.
    TessaneImage::SetSprite(_asset->GetAsset<Sprite>());
    if (_asset->HasFailed()) EndLoad();  // so that the next request tries again
    _loading->SetState(false);
    if (GetSprite() && _fadeIn) {
        const auto apply = [this](float shown) { SetAlpha(shown * _defaultAlpha); };
        Run(_fade, Tween(_fadeInDurationSec, apply, EasingType::Linear));
    }
    _onLoaded(GetSprite());
}

void AssetImage::EndLoad() {
    _arrival.Stop();
    // Empties the member but keeps the handle alive for the check below. The switch is turned off
    // here only for a load still in progress; otherwise Show does it.
    const AssetRef asset = std::move(_asset);
    if (asset && !asset->IsCompleted()) _loading->SetState(false);
}

}  // namespace Tessane
