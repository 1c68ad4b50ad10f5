#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Tessane {
class GenericTimerBehaviour;
}  // namespace Tessane

namespace Velmora {

namespace Bridge {
class SeasonChest;
}  // namespace Bridge
class AssetImageLoader;

// A chest that the season offers, and how long. Its template is Widgets/Season/ChestSlot.
class SeasonPanelChestSlot : public Component {
public:
    void Setup(std::shared_ptr<const Bridge::SeasonChest> chest, Callback<> onChestEnded);  // `chest` may be null
    void OnClick();

private:
    Ref<AssetImageLoader> _image = Field("_image");
    Ref<GenericTimerBehaviour> _timer = Field("_timer");

    std::shared_ptr<const Bridge::SeasonChest> _chest;
};

}  // namespace Velmora
