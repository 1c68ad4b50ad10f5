/*
 * Offers the final result of a tournament to the home screen: it looks for one hidden gift of that
 * group, shows it if found, and answers through onOpen.
 */
#include "client/season/tournament/TournamentResultPanel.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/HomePopup.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"

namespace Velmora {

class TournamentFinishedRewardsOpener final : public HomePopupOpener {
public:
    void OpenPopup(Callback<bool> onOpen, Callback<> onClose) override {
        const auto result = GameServices::Data()->Gifts.GetFirstHiddenGift(Bridge::Gift::Group::TournamentFinished);
        if (result)
            PanelsManager::Show(PanelType::TournamentFinishedRewards,
                                TournamentResultPanel::Config{.Gift = result, .OnClose = std::move(onClose)});
        // The config took a copy of the pointer, so this test still holds after Show. Without a
        // gift, onClose is never called.
        onOpen(result != nullptr);
    }
};

static const Registered<TournamentFinishedRewardsOpener> registered;

}  // namespace Velmora
