#pragma once
#include "client/guild/banner/GuildBannerLookSettings.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

// One choice in the banner editor's list: a picture, or a colour.
class GuildBannerLookElementBehaviour : public Component {
public:
    void Setup(const GuildBannerLookItem& item, bool isSelected, GuildBannerLookElement elementType,
               Callback<> onSelected);
    void Select() { _onSelected(); }

private:
    Ref<Image> _background = Field("_background"), _image = Field("_image");
    Ref<MultiSwitch> _selectedSwitch = Field("_selectedSwitch");
    Ref<MultiSwitch> _elementTypeSwitch = Field("_elementTypeSwitch", Optional);
    Callback<> _onSelected;
};

}  // namespace Velmora
