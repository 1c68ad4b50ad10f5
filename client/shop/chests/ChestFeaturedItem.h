#pragma once
#include "engine/base/Namespaces.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

namespace Bridge {
class StaticSkin;
}
class SkinSlot;

// An item of a chest that the player may try on and take off. It is off without one.
class ChestFeaturedItem : public Component {
public:
    using Item = std::shared_ptr<const Bridge::StaticSkin>;

    void Setup(Item skin, bool isSelected, Callback<ChestFeaturedItem&> onSelected);
    void ChangeSelectedState(bool isSelected) { _selected->SetState(isSelected); }
    void Select() { _onSelected(*this); }
    const Item& Skin() const { return _skin; }

private:
    Ref<MultiSwitch> _selected = Field("_selected");
    Ref<SkinSlot> _slot = Field("_slot");
    Item _skin;
    Callback<ChestFeaturedItem&> _onSelected;
};

}  // namespace Velmora
