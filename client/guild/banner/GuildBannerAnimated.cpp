/*
 * Dresses the layers of a large banner from a look. The base class's Setup calls ChangeLook, the
 * settings turn each id of the look into a sprite or a color, and ShowElement puts these on the
 * layers.
 */
#include "client/guild/banner/GuildBannerDisplay.h"
#include "client/guild/banner/WavingImage.h"
#include "engine/content/Registered.h"

namespace Velmora {

// Velmora's banner: a cloth with a pattern and an icon, under a crowned pole.
class GuildBannerAnimated : public GuildBannerDisplay {
    void ChangeLook(const Bridge::GuildBannerLook& look, bool animate) override {
        using enum GuildBannerLookElement;
        const auto item = [&](GuildBannerLookElement element) { return _settings->GetItem(look, element); };
        // The cloth takes only a color. It keeps its own sprite and is not hidden, unlike the
        // pattern and the icon.
        _flag->SetColor(item(FlagColor).Color);
        ShowElement(*_pattern, item(Flag).Texture, item(Flag2Color).Color);
        ShowElement(*_icon, item(Icon).Texture, item(IconColor).Color);

        const GuildBannerCrownSetting crown = _settings->GetCrown(look.CrownId);
        ShowElement(*_crownTop, crown.CrownTop);
        ShowElement(*_crownLeft, crown.CrownLeft);
        ShowElement(*_crownRight, crown.CrownRight);

        // Waves exists only on WavingImage and the fields are plain Images, so the layers are
        // found by type.
        for (const Ref<WavingImage>& layer : Object().GetAll<WavingImage>()) layer->Waves = animate;
    }

    Ref<Image> _crownTop = Field("_crownTop"), _crownLeft = Field("_crownLeft"), _crownRight = Field("_crownRight");
    Ref<Image> _flag = Field("_flag"), _pattern = Field("_pattern"), _icon = Field("_icon");
};

static const Registered<GuildBannerAnimated> registered;

}  // namespace Velmora
