// The season pass: its tiers, and claiming their rewards.
#include "localserver/subjects/battle/League.h"
#include "localserver/subjects/player/Rewards.h"
#include "localserver/world/Subject.h"

#include <algorithm>

namespace Server {

namespace {

struct Track {
    std::string_view Request, Reward, Taken;
    bool IsPremium;
};
constexpr Track Tracks[] = {{"no_normal", "normal", "tkn_n", false}, {"no_premium", "premium", "tkn_p", true}};

// False, with a refusal in the answer, unless he gets it.
bool Claim(const Call& call, const Track& track, std::int64_t number, Document& answer) {
    Player& player = *call.Sender;
    const Document pass = DocumentIn(player.Wire, "spass");
    const auto& tiers = ListIn(call.World.StaticData, "static_seasonpasses");
    const auto tier = std::ranges::find_if(tiers, [&](const auto& one) { return one.at("no") == number; });
    const auto refuse = [&](std::string_view why) {
        Refuse(answer, why);
        return false;
    };
    if (tier == tiers.end() || NumberIn(pass, "pts") < NumberIn(tier->as_object(), "pts"))
        return refuse("You have not reached this tier.");
    const std::int64_t bit = std::int64_t{1} << (number - 1);
    if (NumberIn(pass, track.Taken) & bit) return refuse("You have taken this reward already.");
    if (track.IsPremium && NumberIn(pass, "ex") <= call.Now) return refuse("This reward needs the season pass.");

    const Document& reward = DocumentIn(tier->as_object(), track.Reward);
    const std::int64_t points = NumberIn(reward, "score");
    if (points > 0 && !AddAttackPoints(call.World, player, points, answer, call.Now)) return false;
    GrantReward(player, reward, answer);
    NumberAt(DocumentAt(player.Wire, "spass"), track.Taken) |= bit;
    return true;
}

void Collect(const Call& call, Document& answer) {
    for (const Track& track : Tracks)
        if (const std::int64_t number = NumberIn(call.Request, track.Request))
            if (!Claim(call, track, number, answer)) break;
    // Also with a refusal: the client has marked the reward as taken already.
    Add(DocumentAt(answer, "player"), Only(call.Sender->Wire, {"id", "spass"}));
}

const Registered registered{{.Data = "SeasonPass.json", .Tasks = {{"logged/player/collectseasonpass", Collect}}}};

}  // namespace

}  // namespace Server
