#include "client/shell/widgets/Cameras.h"

#include "engine/canvas/Camera.h"
#include "engine/canvas/Display.h"
#include "engine/content/Registered.h"
#include "engine/scene/Scene.h"
#include "framework/core/device/DeviceInfo.h"

namespace Velmora {

static const Registered<CameraScaler> registeredScaler;
static const Registered<CameraClearColorChanger> registeredChanger;
static const Registered<RenderTextureProvider> registeredProvider;

void CameraScaler::OnWake() {
    if (_size <= 0) return;
    const float scale = Object().WorldScale().X;
    (_camera->IsOrthographic ? _camera->OrthographicSize : _camera->FieldOfView) =
        _size * (_inverse ? 2 - scale : scale);
}

void CameraClearColorChanger::Setup(Color color) {
    if (_camera) _camera->Background = color;
}

void CameraClearColorChanger::OnWake() { Setup(DeviceInfo::IsProdBuild ? _prodColor : _devColor); }

void RenderTextureProvider::OnEnable() {
    const Vector2 size =
        Scene::Current().Root().LocalRect().Size() * (_size == RenderTextureSize::HalfScreen ? 0.5f : 1);
    Use(MakeSprite(Pixels(static_cast<int>(size.X), static_cast<int>(size.Y))));
}

void RenderTextureProvider::Use(const Sprite& texture) {
    for (const auto& camera : _cameras) {
        if (!camera) continue;
        camera->Target = texture;
        camera->SetEnabled(texture != nullptr);
    }
    if (!_image) return;  // destroyed before this
    _image->Texture = texture;
    _image->SetEnabled(texture != nullptr);
}

bool RendererExtensions::IsVisibleFrom(const Graphic& renderer, const Camera& camera) {
    Visual visual;
    visual.ToScreen = renderer.Object().ToScreen();
    visual.Box = renderer.Object().LocalRect();
    return camera.Sees(renderer.ScreenBounds(visual));
}

}  // namespace Velmora
