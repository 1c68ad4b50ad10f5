#pragma once
#include "engine/base/Namespaces.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Tessane {
class GenericTimerBehaviour;
}

namespace Velmora {

namespace Bridge {
class SeasonChest;
}
class AssetImageLoader;

// One chest of the season; a tap opens its preview. Its template is Widgets/Chests/Slot.
class ChestSlot : public Component {
public:
    void Setup(const Bridge::SeasonChest& chest, Callback<> onChestTimeEnd);
    void OnClick();

private:
    Ref<AssetImageLoader> _icon = Field("_icon");
    Ref<MultiSwitch> _badge = Field("_badge");
    Ref<GenericTimerBehaviour> _timer = Field("_timer");
    std::int64_t _chestId = 0;
};

}  // namespace Velmora
