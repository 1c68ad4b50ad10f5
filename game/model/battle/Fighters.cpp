/*
 * Maps a fighter's fields to the server's keys and orders a team for display.
 */
#include "game/model/battle/Fighters.h"

#include "game/model/player/PlayerName.h"

#include <algorithm>

namespace Velmora::Bridge {

void FighterLog::List(Members& members) {
    members("id", Id)("nm", NameData)("sc", Score)("tm", Team)("ow", LineOwner)("skin", Skin)("horse", Mount);
    members("shc", ShieldsCrushed)("shc_ts", ShieldCrushedTimestamp)("cc", CountryCode)("em", Emoji);
}

std::int64_t FighterLog::KeyOf(const JsonView& json) { return json["id"].As<std::int64_t>(); }

std::string FighterLog::Name() const { return ShownPlayerName(NameData.Value); }

}  // namespace Velmora::Bridge

namespace Velmora {

void SortFighters(FighterList& team, std::int64_t playerId, std::int64_t held) {
    std::ranges::stable_sort(team, std::greater{}, [&](const auto& fighter) {
        // Line owners come first, then higher scores. The held points are taken off the player's
        // score for sorting only: with 30 held, 100 ranks as 70, below a fighter with 80.
        return std::pair(fighter->LineOwner.Value, fighter->Score.Value - (fighter->Id.Value == playerId ? held : 0));
    });
}

}  // namespace Velmora
