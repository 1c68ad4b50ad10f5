/*
 * Makes a picture on enabling and hands it to the cameras as their target and to the image as its
 * texture; on disabling, the same method takes it from both.
 */
#include "client/shell/widgets/RenderTextureProvider.h"

#include "engine/canvas/Camera.h"
#include "engine/content/Registered.h"
#include "engine/scene/Scene.h"

namespace Velmora {

static const Registered<RenderTextureProvider> registered;

void RenderTextureProvider::OnEnable() {
    // Half applies to each side: 1920 by 1080 becomes 960 by 540, a quarter of the pixels.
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

}  // namespace Velmora
