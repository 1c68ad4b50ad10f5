#pragma once
#include "engine/canvas/RawImage.h"
#include "engine/scene/Component.h"

namespace Velmora {

// Fits a camera's lens to the scale that its own object has when it wakes.
class CameraScaler : public Component {
protected:
    void OnWake() override;

private:
    float _size = Field("_size");  // at scale 1; with 0 the lens stays as it is
    Ref<Camera> _camera = Field("_camera", SameObject);
    bool _inverse = Field("_inverse");
};

// Lets a developer build be told by its background.
class CameraClearColorChanger : public Component {
public:
    void Setup(Color color);

protected:
    void OnWake() override;

private:
    Ref<Camera> _camera = Field("_camera", SameObject);
    Color _devColor = Field("_devColor");
    Color _prodColor = Field("_prodColor");
};

enum class RenderTextureSize { FullScreen, HalfScreen };
constexpr std::string_view NamesOf(RenderTextureSize) { return "FullScreen HalfScreen"; }

// Shows in an image what cameras see. The picture exists, and they are switched on, only while this is enabled.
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

namespace RendererExtensions {
bool IsVisibleFrom(const Graphic& renderer, const Camera& camera);  // whether or not something covers it
}

}  // namespace Velmora
