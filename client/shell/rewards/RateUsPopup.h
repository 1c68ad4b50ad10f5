#pragma once
#include "client/shell/panels/GamePanel.h"

namespace Tessane {
class MultiSwitch;
}

namespace Velmora {

class ItemSlot;

// Whether the text is a mail address and nothing else: no name, no brackets, no spaces around it.
bool IsBareMailAddress(std::string_view text);

// Asks players how they like the game, for some energy. Five stars lead to the store, fewer to a feedback form.
// The choice is sent first. A refused or lost rating can be sent again; "No thanks" closes all the same.
class RateUsPopup : public GamePanel {
public:
    enum class State { RateUs, FeedbackForm };
    static constexpr int MINUTE_IN_SECONDS = 60;

    PanelType Type() const override { return PanelType::RateUsPopup; }
    void Setup(const PanelConfig& config, int tabIndex) override;

    void OnRateFourOrLessButtonPressed();
    void OnRateGreatButtonPressed();
    void OnSendFeedbackButtonPressed();
    void OnCloseButtonPressed();  // no reward; the player is asked again later

private:
    void OpenWaysOut();
    void ClaimAndClose();
    void PostponeAndClose();

    Ref<InputField> _suggestionsInputField = Field("_suggestionsInputField");
    Ref<InputField> _emailInputField = Field("_emailInputField");
    Ref<MultiSwitch> _panelSwitch = Field("_panelSwitch");
    Ref<Button> _sendFeedbackButton = Field("_sendFeedbackButton");
    Ref<ItemSlot> _reward = Field("_reward");

    Latest _wayOut;
};

}  // namespace Velmora
