#pragma once
#include "client/shell/panels/GamePanel.h"

namespace Velmora {

// Asks a new player to accept the privacy policy. There is no other way out of it, and the device remembers.
class PrivacyPolicyPanel : public GamePanel {
public:
    struct Config {
        Callback<> OnAccepted;
    };
    PanelType Type() const override { return PanelType::PrivacyPolicy; }
    void Setup(const PanelConfig& config, int tabIndex) override;

    void Accepted();

private:
    Callback<> _onAccepted;
};

}  // namespace Velmora
