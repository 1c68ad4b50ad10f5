#pragma once
#include "client/hero/editor/ItemList.h"
#include "client/hero/figure/SkarrowMount.h"
#include "client/shell/panels/GamePanel.h"
#include "framework/ui/lists/ScrolledSlots.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

// Kestrow's list of mounts. It activates one without a question, also while another runs.
class MountsPopup : public GamePanel {
public:
    PanelType Type() const override { return PanelType::ChooseMountPopup; }
    void OnClickActivateMount();

private:
    void OnEnable() override;
    void Refresh();
    void Select(EntryKey entry);
    void RefreshStats();

    Ref<MultiSwitch> _activateButtonSwitch = Field("_activateButtonSwitch");
    Ref<MultiSwitch> _anyItemsToShowSwitch = Field("_anyItemsToShowSwitch");
    Ref<ScrolledSlots> _slots = Field("_slots");
    Ref<SkarrowMount> _mount = Field("_mount");
    Ref<MultiSwitch> _hasChosenSwitch = Field("_hasChosenSwitch");  // else a hint stands where the bonuses would
    Ref<TextSetter> _attackBonus = Field("_attackBonus");
    Ref<TextSetter> _giftBonus = Field("_giftBonus");
    Ref<TextSetter> _duration = Field("_duration");

    ItemList _list;
};

}  // namespace Velmora
