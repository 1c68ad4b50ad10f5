#pragma once
#include "client/shell/panels/GamePanel.h"
#include "framework/ui/lists/SlotsWithDifferentTemplates.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

// The player's gifts and messages in one list, the newest first. Leaving it marks the gifts as seen.
class GiftsPanel : public GamePanel {
public:
    PanelType Type() const override { return PanelType::Gifts; }
    void Refresh();

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    Ref<SlotsWithDifferentTemplates> _giftsSlots = Field("_giftsSlots");
    Template _giftSlot = Field("_giftSlot"), _messageSlot = Field("_messageSlot", Optional);
    Ref<MultiSwitch> _noGiftsSwitch = Field("_noGiftsSwitch", Optional);
};

}  // namespace Velmora
