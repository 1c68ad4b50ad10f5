/*
 * Fills one season of a player's history. The slot list is rebuilt from the season's rows, and
 * SeasonHistorySlot::Setup puts a row's guild and counts on its widgets.
 */
#include "client/hero/profile/SeasonHistorySlots.h"

#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<SeasonHistorySlot> registeredRow;
static const Registered<SeasonHistorySlots> registered;

void SeasonHistorySlot::Setup(const std::shared_ptr<const Bridge::PlayerHistoryStats>& row) {
    _guildBanner->Setup(row->GuildId.Value);
    const Bridge::PlayerHistoryData& won = row->Data.Value;
    _wonLines.Show(won.WonLines);
    _wonBattles.Show(won.WonBattles);
    _seasons.Show(won.GuildTrophyWon());
    _bosses.Show(won.Bosses);
    _tanks.Show(won.Tanks);
    _playerTrophy.Show(won.SeasonPassWon());
    _goldRush.Show(won.GoldRushWon);
    _chestRush.Show(won.ChestRushWon);
}

void SeasonHistorySlots::Setup(const Bridge::PlayerHistory::SeasonStats& rows) {
    // The rows share one season, so the first gives the number. An empty list has no front to read
    // and shows 0.
    _seasonNo->SetText(rows.empty() ? 0 : rows.front()->Season.Value);
    _slots->RebuildSlots(rows, &SeasonHistorySlot::Setup);
}

}  // namespace Velmora
