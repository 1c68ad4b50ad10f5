#pragma once
#include "client/shell/panels/HomePopup.h"

namespace Velmora {

class GiftPresenter;

// Follows a rolled gift: the player picks whom to help. The only way out is to send one, unless the server refuses it:
// then they may close the choice, and it comes back with the next login. What they have not sent when they leave the
// line or the game is offered again on the home screen.
class GiftSendPanel : public HomePopup {
public:
    PanelType Type() const override { return PanelType::GiftSend; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void RequestRefreshedData() override;
    void AfterGiftSend();

private:
    std::vector<Ref<GiftPresenter>> _presenters = Field("_presenters");
};

}  // namespace Velmora
