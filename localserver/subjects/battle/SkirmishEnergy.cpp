// The energy that players may claim once for each battle of their guild, each boss event and each tournament battle.
// The guild master comes with it when a player runs short, and then leaves them alone for a while.
#include "localserver/subjects/battle/Battles.h"
#include "localserver/world/Subject.h"

#include <algorithm>
#include <ranges>

namespace Server {

namespace {

struct Energy {
    std::string_view Counter;  // in "player"
    BattleKind Kind;
};
constexpr std::int64_t ShortEnergy = 30, PauseSeconds = 600;
constexpr Energy Energies[] = {
    {"en_skir", BattleKind::League}, {"en_be", BattleKind::BossEvent}, {"en_tour", BattleKind::Tournament}};

// When the latest of the player's running battles of that kind began; 0 without one.
std::int64_t LatestStart(const World& world, const Player& player, const Energy& energy, std::int64_t now) {
    std::int64_t start = 0;
    for (const auto& [id, battle] : world.State<League>().Battles)
        if (battle.Kind == energy.Kind && player.Guild() != 0 && battle.TeamOf(player.Guild()) &&
            battle.Start() <= now && now < battle.End())
            start = std::max(start, battle.Start());
    return start;
}

void Offer(World& world, Player& player, std::int64_t now) {
    std::int64_t& lastOffer = player.Own.Number("skirmish_offer_ts");
    lastOffer = std::min(lastOffer, now);  // the clock may have been ahead
    if (NumberIn(player.Wire, "en") >= ShortEnergy || now < lastOffer + PauseSeconds) return;
    for (const Energy& energy : std::views::reverse(Energies)) {  // the rarer first
        std::int64_t& counter = NumberAt(player.Wire, energy.Counter);
        std::int64_t& offeredFor = NumberAt(player.Own["skirmish_starts"], energy.Counter);
        offeredFor = std::min(offeredFor, now);
        const std::int64_t start = LatestStart(world, player, energy, now);
        if (counter > 0 || start <= offeredFor) continue;
        offeredFor = start;
        lastOffer = now;
        counter = 1;
        return world.Tell(player.Id(), {{"player", Only(player.Wire, {"id", energy.Counter})}}, now);
    }
}

void Welcome(World&, Player& player, std::int64_t) {
    for (const Energy& energy : Energies) player.Wire[energy.Counter] = 0;  // the client takes silence for an offer
}

void Advance(World& world, std::int64_t now) {
    for (auto& [id, player] : world.Players) Offer(world, player, now);
}

template <std::size_t kind>
void Claim(const Call& call, Document& answer) {
    const Energy& energy = Energies[kind];
    Player& player = *call.Sender;
    if (NumberIn(player.Wire, energy.Counter) > 0 && LatestStart(call.World, player, energy, call.Now) != 0) {
        player.Wire[energy.Counter] = 0;
        AddEnergy(call.World, player, call.World.Setup("skir_en"), call.Now);
    } else {
        Refuse(answer, "There is no energy to claim.");
    }
    Document values = DescribeValues(player);
    values[energy.Counter] = NumberIn(player.Wire, energy.Counter);
    answer["player"] = std::move(values);
}

const Registered registered{{.Stage = Stage::Last,
                             .Data = "SkirmishEnergy.json",
                             .Welcome = Welcome,
                             .Advance = Advance,
                             .Tasks = {{"logged/battle/claimskirmishenergy", Claim<0>},
                                       {"logged/bossevent/claimenergy", Claim<1>},
                                       {"logged/tournament/claimskirmishenergy", Claim<2>}}}};

}  // namespace

}  // namespace Server
