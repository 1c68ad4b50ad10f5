#pragma once
#include "framework/ui/lists/ScrolledSlots.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

// The button for the player's attack points, and the list that it opens. Both are there only on the line to which the
// points would go. Its template is Widgets/Battle/AttackPoints.
class AttackPointsTooltip : public Component {
public:
    void Setup(std::int64_t battleId, int lineIndex, bool myLine);  // closes the list of another line
    void UseAttackPoints();                                         // opens or closes it
    void Refresh();

    bool Visible() const { return _attackPointsContentSwitch->State() > 0; }
    void SetVisible(bool isVisible) { _attackPointsContentSwitch->SetState(isVisible); }

protected:
    void OnEnable() override;
    void OnDisable() override { SetVisible(false); }

private:
    Ref<MultiSwitch> _buttonSwitch = Field("_buttonSwitch");
    Ref<MultiSwitch> _attackPointsContentSwitch = Field("_attackPointsContentSwitch");
    Ref<MultiSwitch> _size = Field("_size");  // of the list: as many rows as the longer column has
    Ref<MultiSwitch> _noGifts = Field("_noGifts"), _noRewards = Field("_noRewards");
    Ref<ScrolledSlots> _gifts = Field("_gifts"), _seasonPass = Field("_seasonPass");

    std::int64_t _battleId = 0;
    int _lineIndex = 0;
    bool _myLine = false;  // the player's guild fights in the battle
};

}  // namespace Velmora
