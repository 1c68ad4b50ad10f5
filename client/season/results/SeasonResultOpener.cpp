/*
 * Decides from the hidden gifts whether a popup of season results has something to show. Each
 * opener looks up its gifts, shows its panel if it found some, and then reports the outcome
 * through onOpen. The onClose callback travels with the panel's config, so it is left to the panel
 * to call it.
 */
#include "client/season/results/SeasonResultOpener.h"

#include "client/season/pass/SeasonPassRewardsPopup.h"
#include "client/season/results/SeasonResultPanel.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"

namespace Velmora {

namespace {

const Registered<SeasonResultOpener> registered;
const Registered<SeasonBattlesRewardsPopupOpener> registeredForBattles;

// A group of None gives null without a search, so a screen for a trophy alone never finds a
// reward.
std::shared_ptr<const Bridge::Gift> NewestOf(Bridge::Gift::Group group) {
    return group == Bridge::Gift::Group::None ? nullptr : GameServices::Data()->Gifts.GetFirstHiddenGift(group);
}

}  // namespace

void SeasonResultOpener::OpenPopup(Callback<bool> onOpen, Callback<> onClose) {
    const SeasonResult& result = SeasonResultOn(_screen);
    const SeasonResultPanel::Config config{NewestOf(result.Rewards), NewestOf(result.Trophy), std::move(onClose)};
    // One of the two gifts is enough; the panel copes with the other being null.
    const bool isWaiting = config.Rewards || config.Trophy;
    if (isWaiting) PanelsManager::Show(_screen, config);
    onOpen(isWaiting);
}

void SeasonBattlesRewardsPopupOpener::OpenPopup(Callback<bool> onOpen, Callback<> onClose) {
    const auto gifts = GameServices::Data()->Gifts.GetAllHiddenGifts(Bridge::Gift::Group::AClaimedBattle);
    if (!gifts.empty())
        PanelsManager::Show(PanelType::SeasonRewardsPopup,
                            SeasonPassRewardsPopup::Config{.Gifts = gifts,
                                                           .LabelTag = "T_BATTLE_REWARDS",
                                                           .DescriptionTag = "T_BATTLE_REWARDS_DESCRIPTION",
                                                           .OnClose = std::move(onClose)});
    // Reported in both cases; without gifts onClose is dropped uncalled.
    onOpen(!gifts.empty());
}

}  // namespace Velmora
