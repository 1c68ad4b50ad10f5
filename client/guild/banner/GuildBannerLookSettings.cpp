/*
 * Turns the ids of a banner's look into sprites and colors. ItemsOf picks the list of an element,
 * and GetItem reads the look's id in it.
 */
#include "client/guild/banner/GuildBannerLookSettings.h"

#include "engine/content/Resources.h"

namespace Velmora {

static const RegisteredSettings<GuildBannerLookSettings> registered{"GuildBannerLookSettings"};

const GuildBannerLookSettings::Items& GuildBannerLookSettings::ItemsOf(GuildBannerLookElement element) const {
    using enum GuildBannerLookElement;
    switch (element) {
        case Icon: return _icons;
        case IconColor: return _iconColors;
        case Crown: return _crownPreviews;
        case Flag: return _flags;
        case FlagColor: return _flag1Colors;
        case Flag2Color: return _flag2Colors;
        case None: break;
    }
    // Static, because the returned reference has to outlive the call.
    static const Items none;
    return none;
}

GuildBannerLookItem GuildBannerLookSettings::GetItem(const Bridge::GuildBannerLook& look,
                                                     GuildBannerLookElement element) const {
    const Items& items = ItemsOf(element);
    const int id = look.GetElementId(element);
    // In a list of three, ids 0 to 2 are found, while -1 and 3 get the fallback.
    return id >= 0 && id < std::ssize(items) ? items[id] : GuildBannerLookItem{nullptr, nullptr, Color{}};
}

// Reads _crowns, where an entry has three sprites; ItemsOf gives the separate list of previews for
// a crown.
GuildBannerCrownSetting GuildBannerLookSettings::GetCrown(int index) const {
    return index >= 0 && index < std::ssize(_crowns) ? _crowns[index]
                                                     : GuildBannerCrownSetting{nullptr, nullptr, nullptr};
}

}  // namespace Velmora
