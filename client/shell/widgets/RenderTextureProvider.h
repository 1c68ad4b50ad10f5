#pragma once
#include "engine/canvas/RawImage.h"
#include "engine/scene/Component.h"

namespace Velmora {

enum class RenderTextureSize { FullScreen, HalfScreen };
constexpr std::string_view NamesOf(RenderTextureSize) { return "FullScreen HalfScreen"; }

// Shows in an image what cameras see. The picture exists, and the cameras are on, only while this is enabled.
class RenderTextureProvider : public Component {
protected:
    void OnEnable() override;
    void OnDisable() override { Use(nullptr); }

private:
    void Use(const Sprite& texture);

    std::vector<Ref<Camera>> _cameras = Field("_cameras");
    Ref<RawImage> _image = Field("_image");
    RenderTextureSize _size = Field("_size", RenderTextureSize::FullScreen);
};

}  // namespace Velmora
