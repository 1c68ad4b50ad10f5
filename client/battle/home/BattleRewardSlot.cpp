/*
 * Shows the guilds of a finished battle under a tournament or raid header, and opens the battle's
 * summary on a tap. Setup keeps just the gift's id, which Claim passes on.
 */
#include "client/battle/home/BattleRewardSlot.h"

#include "client/battle/results/BattleSummaryPanel.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<BattleRewardSlot> registered{{"Claim", &BattleRewardSlot::Claim}};

void BattleRewardSlot::Setup(std::shared_ptr<const Bridge::Gift> gift) {
    // A null gift becomes id 0, for which Claim does nothing.
    _giftId = gift ? gift->Id : 0;
    _guilds->Setup(SidesOf(gift.get(), GameServices::Data()->Player.GuildId.Value));
    const bool isTournament = gift && gift->Layout.Value == Bridge::Gift::Group::BattleTournament;
    _header->Setup(isTournament ? "T_TOURNAMENT" : "T_SEASON_RAID");
    _header->SetText();
}

void BattleRewardSlot::Claim() {
    if (_giftId > 0) PanelsManager::Show(PanelType::BattleSummary, BattleSummaryPanel::Config{.GiftId = _giftId});
}

}  // namespace Velmora
