#include "client/battle/boss/BossEventRewardPanel.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/HomePopup.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"

namespace Velmora {

// The place of a boss event's result in the home screen's queue.
class BossEventRewardPopupOpener final : public HomePopupOpener {
public:
    void OpenPopup(Callback<bool> onOpen, Callback<> onClose) override {
        const auto data = GameServices::Data();
        const auto gift = data ? data->Gifts.GetFirstHiddenGift(Bridge::Gift::Group::EBattle) : nullptr;
        if (gift)
            PanelsManager::Show(PanelType::BossEventReward, BossEventRewardPanel::Config{gift, std::move(onClose)});
        onOpen(gift != nullptr);
    }
};

static const Registered<BossEventRewardPopupOpener> registered;

}  // namespace Velmora
