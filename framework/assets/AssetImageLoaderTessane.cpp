#include "framework/assets/AssetImageLoaderTessane.h"

#include "engine/content/Registered.h"
#include "framework/assets/AssetImage.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Tessane {

static const Registered<AssetImageLoaderTessane> registered;

void AssetImageLoaderTessane::Setup(std::uint64_t id, Callback<Sprite> onSpriteLoaded) {
    _onSpriteLoaded = std::move(onSpriteLoaded);
    _assetHandle.reset();
    _id = id;
    SetupImage();
}

void AssetImageLoaderTessane::Setup(AssetRef handle, Callback<Sprite> onSpriteLoaded) {
    _onSpriteLoaded = std::move(onSpriteLoaded);
    _assetHandle = std::move(handle);
    _id = 0;
    SetupImage();
}

void AssetImageLoaderTessane::Clear() {
    _assetHandle.reset();
    _id = 0;
    _image->Clear();
}

void AssetImageLoaderTessane::SetupImage() {
    _defaultImage->SetState(_id == 0 && !_assetHandle);
    if (!_image) return;
    if (_assetHandle)
        _image->LoadAssetAsync(_assetHandle, _onSpriteLoaded);
    else if (_id != 0 || !_defaultImage)
        _image->LoadAssetAsync(_id, _onSpriteLoaded);
    else
        _image->EndLoad();
}

}  // namespace Tessane
