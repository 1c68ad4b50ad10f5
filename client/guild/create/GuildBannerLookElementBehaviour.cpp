/*
 * Fills one choice of the banner editor and keeps the callback that Select runs, so Setup has to
 * come before the first tap.
 */
#include "client/guild/create/GuildBannerLookElementBehaviour.h"

#include "engine/canvas/Image.h"
#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<GuildBannerLookElementBehaviour> registered{
    {"Select", &GuildBannerLookElementBehaviour::Select}};

void GuildBannerLookElementBehaviour::Setup(const GuildBannerLookItem& item, bool isSelected,
                                            GuildBannerLookElement elementType, Callback<> onSelected) {
    _background->SetColor(item.Color);
    _elementTypeSwitch->SetState(elementType);
    _image->SetSprite(item.Icon);
    // An item without an icon leaves only the background colour in sight.
    _image->SetEnabled(item.Icon != nullptr);
    _selectedSwitch->SetState(isSelected);
    _onSelected = std::move(onSelected);
}

}  // namespace Velmora
