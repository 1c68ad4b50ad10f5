/*
 * Looks in the model for hidden gifts of one group and, if there are some, shows them in the
 * rewards popup. The caller learns through onOpen whether a popup was shown, while onClose is
 * handed on to the popup, which calls it after the claim.
 */
#include "client/season/pass/SeasonPassRewardsPopup.h"

#include "client/shell/GameServices.h"
#include "client/shell/panels/HomePopup.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"

namespace Velmora {
namespace {

// Hands out the tiers that were reached, but not claimed, when a season ended.
class SeasonPassRewardsPopupOpener : public HomePopupOpener {
public:
    void OpenPopup(Callback<bool> onOpen, Callback<> onClose) override {
        const auto gifts = GameServices::Data()->Gifts.GetAllHiddenGifts(Bridge::Gift::Group::AClaimedSPass);
        if (!gifts.empty())
            PanelsManager::Show(
                PanelType::SeasonRewardsPopup,
                SeasonPassRewardsPopup::Config{gifts, "T_SEASON_REWARDS", "T_SEASON_REWARDS_DESCRIPTION", onClose});
        // Called in both cases. With no gifts it gets false, and as onClose is then never called,
        // this is the caller's only answer.
        onOpen(!gifts.empty());
    }
};

const Registered<SeasonPassRewardsPopupOpener> registered;

}  // namespace
}  // namespace Velmora
