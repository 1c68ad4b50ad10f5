#include "client/shop/GiftSendPanel.h"

#include "client/battle/roll/GiftPresenter.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "framework/ui/ITutorialState.h"
#include "game/model/Root.h"

namespace Velmora {

namespace {

const Registered<GiftSendPanel> registered{{"AfterGiftSend", &GiftSendPanel::AfterGiftSend}};

// The choice's place in the home screen's queue.
class GiftSendOpener : public HomePopupOpener {
    void OpenPopup(Callback<bool> onOpen, Callback<> onClose) override {
        const bool isDue = !IsAnyTutorialActive() && GameServices::Data() && !GameServices::Data()->GiftSelect.Empty();
        if (isDue) PanelsManager::Show(PanelType::GiftSend, HomePopup::Config{std::move(onClose)});
        onOpen(isDue);
    }
};

const Registered<GiftSendOpener> registeredOpener;

}  // namespace

void GiftSendPanel::Setup(const PanelConfig& config, int tabIndex) {
    HomePopup::Setup(config, tabIndex);
    ShowGiftSelection(_presenters);
}

// The login has told what there is to choose. It is nothing if the gift was sent and only the answer was lost.
void GiftSendPanel::RequestRefreshedData() {
    if (GameServices::Data()->GiftSelect.Empty()) Close();
}

void GiftSendPanel::AfterGiftSend() {
    GameServices::Data()->GiftSelect.Clear();
    Close();
}

}  // namespace Velmora
