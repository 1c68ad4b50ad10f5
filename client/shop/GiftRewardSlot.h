#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"
#include "game/model/gifts/GiftType.h"

namespace Tessane {
class MultiSwitch;
class TextSetter;
}  // namespace Tessane

namespace Velmora {

// One amount of a gift with its icon, in Widgets/GiftRewardSlot. It is off without one; a loss shows as negative.
class GiftRewardSlot : public Component {
public:
    void Setup(GiftType giftType, std::int64_t amount);

private:
    Ref<MultiSwitch> _icon = Field("_icon");
    Ref<TextSetter> _amount = Field("_amount");
};

}  // namespace Velmora
