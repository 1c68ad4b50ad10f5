#pragma once
#include "engine/effects/SpriteRenderer.h"
#include "framework/assets/AssetImage.h"

namespace Velmora {

// The picture behind a Kestrow hero, in an image or else in a sprite renderer.
class SkarrowBackground : public Component {
public:
    // Calls `onLoaded` when the file has come or failed. For the picture that is shown already, and for id 0, which
    // hides the picture, it does so at once.
    void Load(std::uint64_t assetId, Callback<> onLoaded);
    bool IsLoading() const { return _file && !_file->IsCompleted(); }
    const AssetRef& File() const { return _file; }  // null when there is no picture, and none on its way

private:
    void Show(const Sprite& picture);
    void OnArrived();

    Ref<SpriteRenderer> _backgroundSprite = Field("_backgroundSprite", Optional);
    Ref<AssetImage> _backgroundImage = Field("_backgroundImage", Optional);

    Callback<> _onLoaded;
    AssetRef _file;
    Latest _arrival;
};

}  // namespace Velmora
