/*
 * Keeps the one running season, with its number, start and end in seconds, in the world's saved
 * data, and moves on to the next when the clock passes the end or a control asks for it. Other
 * subjects join in through AtSeasonEnd objects, whose functions are gathered in Shares. EndSeason
 * calls them in two rounds, before and after the running season is replaced, so the same
 * SeasonNumber and SeasonStart mean the old season in Settle and the new one in Begin.
 */
#include "localserver/subjects/season/Seasons.h"

#include "localserver/subjects/gifts/Gifts.h"
#include "localserver/world/Subject.h"

#include <algorithm>

namespace Server {

namespace {

constexpr std::int64_t DaysBeforeFirstStart = 2;  // so that a new world has days to look back on

// Either function may be null, if a subject takes part in one round only.
struct Share {
    AtSeasonEnd::Settling Settle;
    AtSeasonEnd::Beginning Begin;
};

// The list is made on first use, since AtSeasonEnd objects in other files add to it while the
// program starts, in an order that is not fixed between files. For the same reason no share may
// count on running before another.
std::vector<Share>& Shares() {
    static std::vector<Share> shares;
    return shares;
}

const Document& Running(const World& world) { return world.Saved["running_season"]; }

std::int64_t SeasonSeconds(const World& world) { return world.Settings.Figures.at("SeasonDays") * Day; }

void SetRunning(World& world, std::int64_t number, std::int64_t start) {
    // The end is stored, so a changed SeasonDays moves it only when a season is next set.
    world.Saved["running_season"] = {{"no", number}, {"s_start", start}, {"s_end", start + SeasonSeconds(world)}};
}

// The looks take turns.
void ListSeasons(World& world) {
    const auto& looks = ListIn(world.Content, "SeasonLooks");
    boost::json::array seasons;
    for (std::int64_t number = 1; number <= LastKnownSeason(world); ++number)
        seasons.emplace_back(looks.at((number - 1) % looks.size())).as_object()["no"] = number;
    world.StaticData["static_seasons"] = std::move(seasons);
    world.StaticData["staticdata_ts"] = Key(SeasonNumber(world));
}

void Open(World& world, std::int64_t now) {
    // Number 0 means that no season has been set yet. The first starts at midnight two days ago,
    // so today is its day 3.
    if (SeasonNumber(world) == 0)
        SetRunning(world, world.Settings.Figures.at("FirstSeason"), now - now % Day - DaysBeforeFirstStart * Day);
    ListSeasons(world);
}

// A player hears of it all in one push: a reward and its trophy share a screen.
void EndSeason(World& world, std::int64_t nextStart, std::int64_t now) {
    std::map<PlayerId, Document> news;
    for (auto& [id, player] : world.Players)
        for (const Share& share : Shares())
            if (share.Settle) share.Settle(world, player, news[id], now);

    // From here on the season's number and dates are the new ones. ListSeasons and the Begin
    // functions rely on that.
    SetRunning(world, SeasonNumber(world) + 1, nextStart);
    ListSeasons(world);
    Document common = Only(world.StaticData, {"static_seasons"});
    common["season"] = Running(world);
    for (const Share& share : Shares())
        if (share.Begin) share.Begin(world, common, now);

    for (auto& [id, player] : world.Players) {
        Merge(news[id], common);
        // The gifts of the Settle round lie in the player's own list, which goes out here whole.
        Add(DocumentAt(news[id], "gifts"), player.Own["gifts"]);
        world.Tell(id, news[id], now);
    }
}

// Seasons that the clock has leapt over are not counted. If it has gone back to before the start, the season begins on
// the present day.
void Advance(World& world, std::int64_t now) {
    if (now < SeasonStart(world)) SetRunning(world, SeasonNumber(world), now - now % Day);
    const std::int64_t overdue = now - SeasonEnd(world);
    // With seasons of 10 days and a clock 23 days past the end, 23 % 10 = 3, so the next one
    // starts 3 days ago. Its number rises by one only, and players are settled once.
    if (overdue >= 0) EndSeason(world, now - overdue % SeasonSeconds(world), now);
}

bool EndNow(World& world, std::string_view argument, std::int64_t now) {
    if (argument.empty()) EndSeason(world, now, now);
    return argument.empty();
}

void AddSeason(const Call& call, Document& answer) { Add(DocumentAt(answer, "season"), Running(call.World)); }

const Registered registered{{.Stage = Stage::Players,
                             .Data = "Seasons.json",
                             .Open = Open,
                             .Additions = {{LoginTask, AddSeason}, {RestoreTask, AddSeason}},
                             .Controls = {{"endseason", EndNow}}}};
const Registered ending{{.Stage = Stage::Last, .Advance = Advance}};

}  // namespace

std::int64_t SeasonNumber(const World& world) { return NumberIn(Running(world), "no"); }
std::int64_t SeasonStart(const World& world) { return NumberIn(Running(world), "s_start"); }
std::int64_t SeasonEnd(const World& world) { return NumberIn(Running(world), "s_end"); }
std::int64_t LastKnownSeason(const World& world) { return SeasonNumber(world) + 1; }

std::int64_t SeasonStartAt(const World& world, std::int64_t time) {
    const std::int64_t since = std::max<std::int64_t>(time - SeasonStart(world), 0);
    // The division drops the part of a season: 23 days after the start, with seasons of 10 days,
    // gives the start plus 20 days.
    return SeasonStart(world) + since / SeasonSeconds(world) * SeasonSeconds(world);
}

std::int64_t SeasonDayAt(const World& world, std::int64_t time) {
    // With seasons of 10 days, two and a half days after the start is day 3. Exactly 10 days after
    // it is day 1 again, even if the next season has not been set yet.
    return std::max<std::int64_t>(time - SeasonStart(world), 0) % SeasonSeconds(world) / Day + 1;
}

void GiveSeasonGift(World& world, Player& player, std::int64_t layout, const Document& fields, std::int64_t now) {
    Document gift{{"layout", layout}, {"season_no", SeasonNumber(world)}, {"expts", now + ResultLifeSeconds}};
    Add(gift, fields);
    PutAmongGifts(player, gift, now);
}

// The object itself holds nothing; its making is what enters the functions in the list.
AtSeasonEnd::AtSeasonEnd(Settling settle, Beginning begin) { Shares().push_back({settle, begin}); }

}  // namespace Server
