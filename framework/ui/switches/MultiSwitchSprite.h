#pragma once
#include "engine/canvas/Sprite.h"
#include "framework/ui/switches/BasicMultiSwitch.h"

namespace Tessane {

// Gives an image the sprite of its state.
class MultiSwitchSprite : public BasicMultiSwitch {
    void SetStateInternal(int oldValue, int newValue, MultiSwitchAnimationMode) override;

    Ref<Image> _image = Field("_image", SameObject);
    std::vector<Sprite> _sprites = Field("_sprites");
};

}  // namespace Tessane
