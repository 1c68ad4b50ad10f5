#pragma once
#include "framework/assets/AssetHandle.h"
#include "framework/ui/widgets/TessaneImage.h"

namespace Tessane {

class MultiSwitch;

// An image that shows a picture by its file id, and a sharper one as soon as that has come. Only the file asked for
// last counts, and until it has come the image is empty. Without a sprite it draws nothing.
class AssetImage : public TessaneImage {
public:
    // `onLoaded` is called at each arrival, with no sprite when the file has failed, and inside the call when the
    // picture is at hand. Does nothing for the id that is shown or on its way, and nothing without the asset service.
    void LoadAssetAsync(std::uint64_t id, Callback<Sprite> onLoaded = {}, AssetRef handle = {});
    void LoadAssetAsync(AssetRef handle, Callback<Sprite> onLoaded = {});

    void EndLoad();                          // the sprite stays, and no sharper one follows
    void SetSprite(Sprite sprite) override;  // ends a load
    void ReleaseAssets();                    // ends a load and resets the colour; the sprite stays
    void Clear();

    void Draw(Painter& painter, const Visual& visual) override;

private:
    void Show();

    bool _fadeIn = Field("_fadeIn", false);
    float _fadeInDurationSec = Field("_fadeInDurationSec", 0.3f);
    float _defaultAlpha = Field("_defaultAlpha", 1.0f);
    Ref<MultiSwitch> _loading = Field("_loading", Optional);

    AssetRef _asset;
    Callback<Sprite> _onLoaded;
    Latest _arrival, _fade;
};

}  // namespace Tessane
