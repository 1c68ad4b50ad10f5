#pragma once
#include "engine/base/Namespaces.h"
#include "engine/canvas/Sprite.h"
#include "engine/content/Field.h"
#include "game/model/guild/GuildBannerLook.h"

namespace Velmora {

// One choice for one element of a banner.
struct GuildBannerLookItem {
    Sprite Icon = Field("Icon");              // in the editor, and on a flat banner
    Sprite Texture = Field("Texture", Icon);  // on the cloth
    Engine::Color Color = Field("Color", Engine::Color{});
};

struct GuildBannerCrownSetting {
    Sprite CrownTop = Field("CrownTop"), CrownLeft = Field("CrownLeft"), CrownRight = Field("CrownRight");
};

// What the ids of a banner's look stand for in this product: each is an index into its element's list. The server
// stores the ids, so a new choice goes to the end.
class GuildBannerLookSettings {
public:
    using Items = std::vector<GuildBannerLookItem>;

    const Items& ItemsOf(GuildBannerLookElement element) const;  // empty for what the product's banners don't have
    // For an id outside the list these are white, and without sprites.
    GuildBannerLookItem GetItem(const Bridge::GuildBannerLook& look, GuildBannerLookElement element) const;
    GuildBannerCrownSetting GetCrown(int index) const;

private:
    Items _flags = Field("_flags"), _icons = Field("_icons");
    Items _flag1Colors = Field("_flag1Colors"), _flag2Colors = Field("_flag2Colors");
    Items _iconColors = Field("_iconColors"), _crownPreviews = Field("_crownPreviews");
    std::vector<GuildBannerCrownSetting> _crowns = Field("_crowns");
};

}  // namespace Velmora
