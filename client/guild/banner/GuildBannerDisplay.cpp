/*
 * Checks what a large banner needs before its subclass changes the look, and shows or hides single
 * layers for it.
 */
#include "client/guild/banner/GuildBannerDisplay.h"

#include "engine/canvas/Image.h"
#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<GuildBannerDisplay> registered;

void GuildBannerDisplay::Setup(const std::optional<Bridge::GuildBannerLook>& look, bool animate) {
    // Without settings the ids could not be turned into sprites.
    if (look && _settings) ChangeLook(*look, animate);
}

void GuildBannerDisplay::ShowElement(Image& image, const Sprite& sprite, const Color& color) {
    image.SetSprite(sprite);
    image.SetColor(color);
    image.SetEnabled(sprite != nullptr);
}

}  // namespace Velmora
