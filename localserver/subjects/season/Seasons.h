// The seasons: which one runs, and what happens at its end.
#pragma once
#include "localserver/world/Player.h"

namespace Server {

constexpr std::int64_t ResultLifeSeconds = 7 * 24 * 3600;  // of the gifts of a season or a stage

std::int64_t SeasonNumber(const World& world);
std::int64_t SeasonStart(const World& world);
std::int64_t SeasonEnd(const World& world);
std::int64_t SeasonDayAt(const World& world, std::int64_t time);  // from 1
// The start of the season that runs at `time`. For a time before the running season it is that one's start.
std::int64_t SeasonStartAt(const World& world, std::int64_t time);
// "static_seasons" has the seasons from 1 to this one. It grows after each end.
std::int64_t LastKnownSeason(const World& world);

// For `Settle`: gives a gift with the season's "season_no", which lasts ResultLifeSeconds. The player hears of it with
// the season's other news.
void GiveSeasonGift(World& world, Player& player, std::int64_t layout, const Document& fields, std::int64_t now);

// A subject's share in the end of a season, as one object in its file. `Settle` runs for each player while the old
// season still counts, `Begin` once when the new one does. What they add to `news` goes out with the new "season".
struct AtSeasonEnd {
    using Settling = void (*)(World& world, Player& player, Document& news, std::int64_t now);
    using Beginning = void (*)(World& world, Document& news, std::int64_t now);
    explicit AtSeasonEnd(Settling settle, Beginning begin = nullptr);
};

}  // namespace Server
