#include "client/hero/inbox/PlayerMessageImage.h"

#include "client/hero/inbox/PlayerMessageImages.h"
#include "client/shell/GameServices.h"
#include "engine/canvas/Image.h"
#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<PlayerMessageImage> registered;

void PlayerMessageImage::Setup(const std::string& imageName) {
    Show(nullptr);
    _loading->SetState(true);
    SetHeight(_loadingHeight);
    if (const auto images = GameServices::TryGetService<PlayerMessageImages>())
        images->GetMessageGraphic(imageName, Late(_picture, &PlayerMessageImage::Show));
}

void PlayerMessageImage::Show(const Sprite& picture) {
    const Vector2 size =
        picture ? picture->Size() * std::min(1.0f, Object().Placement.Size.X / picture->Size().X) : Vector2{};
    _loading->SetState(false);
    _image->SetSprite(picture);
    _image->Object().SetActive(picture != nullptr);
    _image->Object().SetSize(size);
    SetHeight(size.Y);
}

void PlayerMessageImage::SetHeight(float height) { Object().Placement.Size.Y = height; }

}  // namespace Velmora
