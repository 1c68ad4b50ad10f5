#pragma once
#include "client/guild/widgets/GuildBanner.h"
#include "client/hero/profile/HistoryNumber.h"
#include "framework/ui/lists/Slots.h"
#include "game/model/player/PlayersHistory.h"

namespace Velmora {

// What a player has won for one guild in one season.
class SeasonHistorySlot : public Component {
public:
    void Setup(const std::shared_ptr<const Bridge::PlayerHistoryStats>& row);

private:
    Ref<GuildBanner> _guildBanner = Field("_guildBanner");
    HistoryNumber _wonLines{Field("_wonLines"), Field("_wonLinesSwitch")};
    HistoryNumber _wonBattles{Field("_wonBattles"), Field("_wonBattlesSwitch")};
    HistoryNumber _seasons{Field("_seasons"), Field("_seasonsSwitch")};
    HistoryNumber _bosses{Field("_bosses"), Field("_bossesSwitch")};
    HistoryNumber _tanks{Field("_tanks"), Field("_tanksSwitch")};
    HistoryNumber _playerTrophy{Field("_playerTrophy"), Field("_playerTrophySwitch")};
    HistoryNumber _goldRush{Field("_goldRush", Optional), Field("_goldRushSwitch", Optional)};
    HistoryNumber _chestRush{Field("_chestRush", Optional), Field("_chestRushSwitch", Optional)};
};

// One season of a history, with a row for each guild that they played for.
class SeasonHistorySlots : public Component {
public:
    void Setup(const Bridge::PlayerHistory::SeasonStats& rows);

private:
    Ref<TextSetter> _seasonNo = Field("_seasonNo");
    Ref<Slots> _slots = Field("_slots");
};

}  // namespace Velmora
