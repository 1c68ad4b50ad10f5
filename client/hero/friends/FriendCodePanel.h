#pragma once
#include "client/shell/panels/GamePanel.h"
#include "client/shell/stats/FlyIn.h"
#include "engine/input/InputField.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

// Takes the code that a friend has shared, and gives energy for it.
class FriendCodePanel : public GamePanel {
public:
    PanelType Type() const override { return PanelType::FriendCode; }
    void Send();
    void Paste() { _input->AppendClipboard(); }

private:
    void OnEnable() override { Reset(); }
    void OnDestroy() override { _reward.Release(); }
    void Reset();
    void OnAnswer();

    Ref<InputField> _input = Field("_input");
    int _minChars = Field("_minChars"), _maxChars = Field("_maxChars");
    Ref<MultiSwitch> _sendingSwitch = Field("_sendingSwitch"), _claimedSwitch = Field("_claimedSwitch");
    Ref<SceneObject> _rewardOrigin = Field("_rewardOrigin");
    FlyIn _reward;
};

}  // namespace Velmora
