#pragma once
#include "engine/effects/SpriteRenderer.h"
#include "framework/assets/AssetImage.h"

namespace Velmora {

// The picture behind a Kestrow hero, in an image or else in a sprite renderer.
class SkarrowBackground : public Component {
public:
    // `onLoaded` comes with the file's answer, whatever that is: inside the call for the picture that is shown, and
    // for id 0, which hides it.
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
