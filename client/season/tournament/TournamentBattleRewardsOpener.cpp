/*
 * Picks one waiting stage result for the home screen and reports through onOpen whether there was
 * any.
 */
#include "client/season/tournament/TournamentResultPanel.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/HomePopup.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"

#include <algorithm>

namespace Velmora {

// Shows the results of stages in the order in which they were fought.
class TournamentBattleRewardsOpener final : public HomePopupOpener {
public:
    void OpenPopup(Callback<bool> onOpen, Callback<> onClose) override {
        const auto results = GameServices::Data()->Gifts.GetAllHiddenGifts(Bridge::Gift::Group::TournamentPromotion);
        if (results.empty()) return onOpen(false);
        // Needs the check for an empty list above, since the iterator is dereferenced at once. Of
        // stages 3, 1 and 2 it takes 1; the others stay for later calls.
        const auto first = *std::ranges::min_element(results, {}, [](const auto& gift) { return gift->Stage.Value; });
        // A Promotion of 0 or less leads to the defeat screen.
        PanelsManager::Show(first->Promotion.Value > 0 ? PanelType::TournamentPromotion : PanelType::TournamentDefeat,
                            TournamentResultPanel::Config{.Gift = first, .OnClose = std::move(onClose)});
        onOpen(true);
    }
};

static const Registered<TournamentBattleRewardsOpener> registered;

}  // namespace Velmora
