#pragma once
#include "client/shell/panels/GamePanel.h"

namespace Tessane {
class MultiSwitch;
}

namespace Velmora {

// A question with yes and no. The answer comes at most once, and before the screen closes. A screen that the answer
// opens stays, even if it is another question.
//
//     ConfirmPanel::Show({.OnConfirm = Late(&GuildPanel::Leave), .TranslationTag = "T_LEAVE_GUILD_WARNING"});
class ConfirmPanel : public GamePanel {
public:
    struct Config {
        Callback<bool> OnConfirm = {};
        std::string TranslationTag = {};
        std::vector<std::string> Parameters = {};
        bool PrefersNo = false;  // the bright button is the one that changes nothing
    };
    static void Show(Config config);

    PanelType Type() const override { return PanelType::Confirm; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void Confirm() { Answer(true); }
    void Decline() { Answer(false); }
    void OnAndroidBackButton() override { Decline(); }

private:
    void Answer(bool isYes);

    Ref<Label> _messageLabel = Field("_messageLabel");
    Ref<MultiSwitch> _prefersNoSwitch = Field("_prefersNoSwitch", Optional);
    Callback<bool> _onConfirm;
};

// The same with a look of its own, before the player joins a guild below their division.
class ConfirmLowerDivisionTransfer : public ConfirmPanel {
public:
    PanelType Type() const override { return PanelType::ConfirmLowerDivisionTransfer; }
};

}  // namespace Velmora
