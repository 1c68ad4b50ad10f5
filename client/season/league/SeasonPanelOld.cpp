#include "client/season/league/SeasonPanelOld.h"

#include "client/season/league/LeagueRules.h"
#include "client/season/league/SeasonPanelChestSlot.h"
#include "client/season/league/SeasonRankingSlot.h"
#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "engine/content/Registered.h"
#include "engine/input/Input.h"
#include "framework/ui/lists/Slots.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

static const Registered<SeasonPanelOld> registered;

void SeasonPanelOld::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    SetupRanking();
    SetupSeason();
    SetupPlayersRanking();
}

void SeasonPanelOld::OnEnable() {
    Listen<Bridge::LeaguePreview>(&SeasonPanelOld::SetupRanking);  // the ranking has come before it
    Listen<Bridge::Season>(&SeasonPanelOld::SetupSeason);
    Listen<Bridge::PlayersSeasonRanking>(&SeasonPanelOld::SetupPlayersRanking);
    SetupPlayersRanking();
    RequestRefreshedData();
    Input::Current().ExpectMoreTapsOn(*Object().Find("Back"));  // the screen above had its own in the same place
}

void SeasonPanelOld::RequestRefreshedData() {
    const auto game = GameServices::Game();
    if (!game) return;
    game->SeasonActions.GetLeague();
    game->SeasonActions.GetPlayersSeasonRanking();
}

void SeasonPanelOld::SetupRanking() {
    const Bridge::Root& data = *GameServices::Data();
    const std::int64_t myGuildId = data.Player.GuildId.Value;
    const auto rows = data.LeagueRanking.GetAroundGuild(myGuildId, static_cast<int>(_rankingSlots.size() / 2));
    auto row = rows.begin();
    for (const auto& slot : _rankingSlots) {
        if (!slot) continue;
        slot->Object().SetActive(row != rows.end());
        if (row == rows.end()) continue;
        slot->Setup(KnownGuild(row->GuildId), row->GuildId == myGuildId, *row);
        ++row;
    }
}

void SeasonPanelOld::SetupChests() {
    auto chests = OpenSeasonChests(*GameServices::Data(), GameServices::GetCurrentTimestamp());
    SetupBannerChestSlot(chests.empty() ? nullptr : chests.front());

    for (const auto& slot : _preCreatedChestSlots) {
        if (!slot) continue;
        slot->Setup(chests.empty() ? nullptr : chests.front(), Late(&SeasonPanelOld::SetupChests));
        slot->Object().SetActive(!chests.empty());
        if (!chests.empty()) chests.erase(chests.begin());
    }
    _chestSlots->RebuildSlots(static_cast<int>(chests.size()), [&](SeasonPanelChestSlot& slot, int index) {
        slot.Setup(chests[index], Late(&SeasonPanelOld::SetupChests));
    });
}

}  // namespace Velmora
