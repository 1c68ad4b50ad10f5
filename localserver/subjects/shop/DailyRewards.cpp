// One reward a day for coming, and the control that lets a day pass.
#include "localserver/subjects/player/Rewards.h"
#include "localserver/subjects/shop/Offers.h"
#include "localserver/world/Subject.h"

#include <algorithm>
#include <utility>

namespace Server {

namespace {

constexpr std::string_view Taken = "dailyreward_tkn", LastDay = "last_claimed_rew_day";
constexpr std::string_view TakenUntil = "daily_reward_end";  // the midnight after the claim; 0 without one

struct DaysOfRewards {
    std::int64_t Today = 0;
};

void Welcome(World& world, Player& player, std::int64_t) {
    if (world.Settings.Figures.at("FirstDailyReward")) player.Wire[Taken] = false;
}

void BeginDay(World& world, Player& player, std::int64_t now) {
    player.Own.Number(TakenUntil) = 0;
    player.Wire[Taken] = false;
    world.Tell(player.Id(), {{"player", Only(DescribePlayer(player, now), {"id", Taken, "nj_ts"})}}, now);
}

// The day also begins for those who have not taken their reward, since the client counts down to the next one.
void PassMidnight(World& world, std::int64_t now) {
    const std::int64_t today = now / Day;
    const bool hasPassed = std::exchange(world.State<DaysOfRewards>().Today, today) < today;
    for (auto& [id, player] : world.Players) {
        std::int64_t& end = player.Own.Number(TakenUntil);
        end = std::min(end, (today + 1) * Day);  // the clock may have been ahead
        if (end == 0 ? hasPassed : end <= now) BeginDay(world, player, now);
    }
}

bool SkipDay(World& world, std::string_view argument, std::int64_t now) {
    if (!argument.empty()) return false;
    for (auto& [id, player] : world.Players) {
        ++player.Own.Number("skipped_days");
        BeginDay(world, player, now);
        RenewFreeOffers(world, player, now);
    }
    return true;
}

void Collect(const Call& call, Document& answer) {
    Player& player = *call.Sender;
    if (player.Own.Number(TakenUntil) != 0) return Refuse(answer, "You have taken today's reward already.");
    const auto& days = ListIn(call.World.StaticData, "static_dailyloginrewards");
    const std::int64_t index = NumberIn(player.Wire, LastDay) % std::ssize(days);

    player.Own.Number(TakenUntil) = (call.Now / Day + 1) * Day;
    Add(player.Wire, {{Taken, true}, {LastDay, index + 1}});
    GrantReward(call.World, player, DocumentIn(days.at(index).as_object(), "reward"), answer);
    Add(DocumentAt(answer, "player"), Only(player.Wire, {Taken, LastDay}));
}

const Registered registered{{.Data = "DailyRewards.json",
                             .Welcome = Welcome,
                             .Advance = PassMidnight,
                             .Tasks = {{"logged/player/collectdailyreward", Collect}},
                             .Controls = {{"nextday", SkipDay}}}};

}  // namespace

}  // namespace Server
