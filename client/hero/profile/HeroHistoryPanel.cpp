#include "client/hero/profile/HeroHistoryPanel.h"

#include "client/hero/profile/KnownProfile.h"
#include "client/hero/profile/SeasonHistorySlots.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

static const Registered<HeroHistoryPanel> registered{
    {"SwitchIndividualTooltip", &HeroHistoryPanel::SwitchIndividualTooltip}};

void HeroHistoryPanel::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    _heroId = config.As<Config>().HeroId;
    const Bridge::Root& data = *GameServices::Data();
    const KnownProfile profile = KnownProfileOf(data, _heroId);
    auto guild = data.Guilds.GetGuild(profile.GuildId);
    if (!guild) guild = data.Guilds.FindGuildByGuildMember(_heroId);

    _head->Avatar->Setup(_heroId, {.Level = true, .CountryFlag = true});
    _head->Setup(profile.Name, guild ? guild->Id : 0);
    ShowHistory();
    RequestRefreshedData();
}

void HeroHistoryPanel::RequestRefreshedData() { GameServices::Game()->PlayerActions.GetHeroHistory(_heroId); }

void HeroHistoryPanel::OnEnable() {
    Listen<Bridge::PlayersHistory>(&HeroHistoryPanel::ShowHistory);
    _tooltipSwitchBroadcast->SetState(false);
}

void HeroHistoryPanel::ShowHistory() {
    using Won = Bridge::PlayerHistoryData;
    const auto history = GameServices::Data()->PlayersHistory.GetPlayerHistory(_heroId);
    const auto seasons = history ? history->GetHistoryBySeason() : std::vector<Bridge::PlayerHistory::SeasonStats>();
    const auto sum = [&](auto member) {
        std::int64_t total = 0;
        for (const auto& season : seasons)
            for (const auto& row : season) total += std::invoke(member, row->Data.Value);
        return total;
    };
    const std::int64_t passes = sum(&Won::SeasonPassWon), gold = sum(&Won::GoldRushWon),
                       chests = sum(&Won::ChestRushWon);

    _wonLines.Show(sum(&Won::WonLines));
    _wonBattles.Show(sum(&Won::WonBattles));
    _seasons.Show(sum(&Won::GuildTrophyWon));
    _bosses.Show(sum(&Won::Bosses));
    _tanks.Show(sum(&Won::Tanks));
    _playerTrophies.Show(passes + gold + chests);
    _wonSeasonPass.Show(passes);
    _wonGoldRush.Show(gold);
    _wonChestRush.Show(chests);
    _slots->RebuildSlots(seasons, &SeasonHistorySlots::Setup);
    _hasSeasonsSwitch->SetState(!seasons.empty());
}

void HeroHistoryPanel::SwitchIndividualTooltip(bool state) {
    if (_tooltipSwitchBroadcast && _playerTrophies.Switch->State() > 0) _tooltipSwitchBroadcast->SetState(state);
}

}  // namespace Velmora
