#include "client/shop/chests/ChestFeaturedItem.h"

#include "client/shell/rewards/ItemViews.h"
#include "engine/content/Registered.h"
#include "game/model/catalogue/StaticSkins.h"

namespace Velmora {

static const Registered<ChestFeaturedItem> registered{{"Select", &ChestFeaturedItem::Select}};

void ChestFeaturedItem::Setup(Item skin, bool isSelected, Callback<ChestFeaturedItem&> onSelected) {
    _skin = std::move(skin);
    _onSelected = std::move(onSelected);
    const SkinItemConfig item(_skin ? _skin->Id.Value : 0, 1);
    _slot->Setup(&item);
    ChangeSelectedState(isSelected);
    Object().SetActive(_skin != nullptr);
}

}  // namespace Velmora
