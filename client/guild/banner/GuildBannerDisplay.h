#pragma once
#include "client/guild/banner/GuildBannerLookSettings.h"
#include "engine/scene/Component.h"

#include <optional>

namespace Velmora {

// A large banner, put together from the elements of a look. Each product has its kind, in Widgets/LargeGuildBanner.
// Lists take a GuildBanner, which is one picture.
class GuildBannerDisplay : public Component {
public:
    void Setup(const std::optional<Bridge::GuildBannerLook>& look, bool animate);  // without a look it stays as it is

protected:
    virtual void ChangeLook(const Bridge::GuildBannerLook& look, bool animate) = 0;
    static void ShowElement(Image& image, const Sprite& sprite, const Color& color = {});  // hidden without a sprite

    std::shared_ptr<const GuildBannerLookSettings> _settings = Field("_settings");
};

}  // namespace Velmora
