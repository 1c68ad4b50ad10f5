#include "game/model/guild/GuildsHistory.h"

namespace Velmora::Bridge {

void GuildHistoryTrophy::List(Members& members) { members("sid", StaticId)("s", SeasonNo)("d", DivisionNo); }

void GuildHistoryTopPlayer::List(Members& members) {
    members("pl", Id)("killed", Killed)("mvps", Mvps)("seasons", Seasons);
}

void GuildHistory::List(Members& members) { members("trophies", Trophies)("top3", TopPlayers); }

}  // namespace Velmora::Bridge
