#include "framework/assets/ResourceLoader.h"

#include "framework/assets/AssetImageLoaderTessane.h"
#include "framework/assets/AssetsLoader.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Tessane {
namespace {

void WarnCannotLoad(const std::string& what) { Services::Log().Warning("ResourceLoader cannot load " + what); }

}  // namespace

ResourceLoaderBase::ResourceLoaderBase(Ref<BundleLoaderBase> bundleLoader, Ref<AssetImageLoaderTessane> imageLoader,
                                       Ref<MultiSwitch> loadingSwitch)
    : _bundleLoader(std::move(bundleLoader)),
      _imageLoader(std::move(imageLoader)),
      _loadingSwitch(std::move(loadingSwitch)) {}

void ResourceLoaderBase::Clear() {
    _arrival.Stop();
    _asset.reset();
    _loadingSwitch->SetState(false);
    if (_bundleLoader) _bundleLoader->Clear();
    _imageLoader->Clear();
}

void ResourceLoaderBase::Load(std::uint64_t fileId, Callback<Sprite> onSpriteLoaded) {
    const AssetRef handle = Services::Core()->GetService<AssetsLoader>()->LoadAssetAsync(fileId);
    if (fileId != _fileId && !handle->IsCompleted()) Clear();
    _fileId = fileId;
    _asset = handle;
    _onSpriteLoaded = std::move(onSpriteLoaded);
    _loadingSwitch->SetState(true);
    // As a member of a destroyed component it lives to the end of the frame, a little longer than its parts.
    const Callback<> arrived = Late(_arrival, [this, hadParts = _bundleLoader || _imageLoader] {
        if (!hadParts || _bundleLoader || _imageLoader) Route();
    });
    handle->OnUpdated(arrived);
    handle->OnCompleted(arrived);  // last: a cached asset answers at once
}

void ResourceLoaderBase::Route() {
    _loadingSwitch->SetState(false);
    if (_asset->HasAsset<Sprite>()) return ShowSprite();
    if (_asset->HasAsset<Template>()) return ShowBundle();
    WarnCannotLoad("bundle with id: " + std::to_string(_fileId));
    Clear();  // the former item must not stay, and the next request is to try again
}

void ResourceLoaderBase::ShowSprite() {
    if (!_imageLoader) return WarnCannotLoad("sprite, image loader is null");
    if (_bundleLoader) _bundleLoader->Clear();
    const Ref<SceneObject> place = &_imageLoader->Object();
    _imageLoader->Setup(_asset, _onSpriteLoaded);
    place->SetActive(true);  // only now: when it is enabled, it loads what it was given last
}

void ResourceLoaderBase::ShowBundle() {
    if (!_bundleLoader) return WarnCannotLoad("object, bundle loader is null");
    _imageLoader->Clear();
    if (!LoadBundle(*_bundleLoader, _asset)) WarnCannotLoad("object, data is null");
}

}  // namespace Tessane
