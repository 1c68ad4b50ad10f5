#pragma once
#include "engine/scene/Component.h"
#include "framework/assets/AssetHandle.h"

namespace Tessane {

class AssetImage;
class MultiSwitch;

// Drives an AssetImage from a file id or a handle, and shows a default picture for id 0. The image then keeps its
// sprite: the switch of the default picture is there to hide it.
class AssetImageLoaderTessane : public Component {
public:
    void Setup(std::uint64_t id, Callback<Sprite> onSpriteLoaded = {});
    void Setup(AssetRef handle, Callback<Sprite> onSpriteLoaded = {});
    void Clear();

protected:
    void OnEnable() override { SetupImage(); }

private:
    void SetupImage();

    std::uint64_t _id = Field("_id");
    Ref<AssetImage> _image = Field("_image");
    Ref<MultiSwitch> _defaultImage = Field("_defaultImage", Optional);

    AssetRef _assetHandle;
    Callback<Sprite> _onSpriteLoaded;
};

}  // namespace Tessane
