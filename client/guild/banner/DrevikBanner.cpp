#include "client/guild/banner/GuildBannerDisplay.h"
#include "engine/canvas/Image.h"
#include "engine/content/Registered.h"

namespace Velmora {

// Kestrow's banner: an icon in its colour. The other elements of a look don't count.
class DrevikBanner : public GuildBannerDisplay {
    void ChangeLook(const Bridge::GuildBannerLook& look, bool /*animate*/) override {
        ShowElement(*_image, _settings->GetItem(look, GuildBannerLookElement::Icon).Icon,
                    _settings->GetItem(look, GuildBannerLookElement::IconColor).Color);
    }

    Ref<Image> _image = Field("_image");
};

static const Registered<DrevikBanner> registered;

}  // namespace Velmora
