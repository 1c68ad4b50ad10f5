#pragma once
#include "client/shell/panels/GamePanel.h"

namespace Velmora {

class GiftPresenter;

// Follows a rolled gift: the player picks whom to help. The only way out is to send one.
class GiftSendPanel : public GamePanel {
public:
    PanelType Type() const override { return PanelType::GiftSend; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void AfterGiftSend() { ForceClose(); }

private:
    std::vector<Ref<GiftPresenter>> _presenters = Field("_presenters");
};

}  // namespace Velmora
