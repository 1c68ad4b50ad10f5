// A player's roll of the dice.
#include "localserver/subjects/battle/BattleTasks.h"
#include "localserver/subjects/battle/BossEvents.h"
#include "localserver/subjects/battle/Symbol.h"
#include "localserver/subjects/gifts/Gifts.h"
#include "localserver/subjects/guild/Guilds.h"
#include "localserver/subjects/hero/Looks.h"
#include "localserver/world/Subject.h"

#include <algorithm>
#include <cmath>

namespace Server {

namespace {

using boost::json::array;
using enum Symbol;

// Crits and gifts are rare, since each interrupts whoever rolls on and on.
constexpr struct {
    Symbol Type;
    std::string_view Name;
    std::size_t Percent;
    bool WinsAsPair;
} Symbols[] = {{Attack, "Attack", 51, true}, {Crit, "Crit", 2, false},   {Energy, "Energy", 15, true},
               {Xp, "Xp", 20, true},         {BigXp, "BigXp", 3, false}, {Shield, "Shield", 8, true},
               {Gift, "Gift", 1, false}};
constexpr std::size_t WinsPerTriple = 5;  // for a symbol that wins as a pair too

// For each point of energy that is staked. Three of a kind bring twice what a pair does.
constexpr std::int64_t PairXp = 5, PairEnergy = 3;
constexpr std::int64_t AttackXp = 2, CritXp = 10, LastShieldXp = 20, LargeXp = 40;
constexpr std::int64_t PromotionSeconds = 900;
constexpr std::int64_t BossSkirmishSeconds = 1800;  // at the end of a boss event; any other battle is all skirmish

struct Dice {
    std::string Symbol;  // that all rolls show; empty: by chance
};

bool SetSymbol(World& world, std::string_view argument, std::int64_t) {
    const bool isSymbol = std::ranges::count(Symbols, argument, [](const auto& symbol) { return symbol.Name; }) > 0;
    world.State<Dice>().Symbol = isSymbol ? argument : "";
    return isSymbol || argument == "0";
}

Symbol ChooseSymbol(World& world, const Player& player, std::string_view forced) {
    for (const auto& symbol : Symbols)
        if (symbol.Name == forced) return symbol.Type;
    std::size_t drawn = world.Draw(100);
    for (const auto& symbol : Symbols) {
        if (drawn < symbol.Percent) {
            const bool isUseless = symbol.Type == Shield && NumberIn(player.Wire, "sh") >= MostShields;
            return isUseless ? ChooseSymbol(world, player, forced) : symbol.Type;
        }
        drawn -= symbol.Percent;
    }
    return Attack;
}

array ChooseSlots(World& world, Symbol symbol, bool isForced) {
    array slots(3, static_cast<int>(symbol));
    const bool winsAsPair = std::ranges::find(Symbols, symbol, [](const auto& one) { return one.Type; })->WinsAsPair;
    if (isForced || !winsAsPair || world.Draw(WinsPerTriple) == 0) return slots;
    const int other = static_cast<int>(
        (static_cast<std::size_t>(symbol) + world.Draw(std::size(Symbols) - 1)) % std::size(Symbols) + 1);
    slots[world.Draw(5) / 2] = other;  // seldom the last one, for which the client takes its time
    return slots;
}

// The client shows the same sum beside the dice.
std::int64_t WithAttackBonus(const Call& call, const Battle& battle, std::int64_t attack) {
    const bool isSkirmish = battle.Kind != BattleKind::BossEvent || battle.End() - BossSkirmishSeconds <= call.Now;
    const double factor = call.World.StaticData.at("setup").at("skirmishbon").to_number<double>();
    const std::int64_t ofSkirmish = isSkirmish ? std::llround(factor * 100) - 100 : 0;
    return Raised(attack, ofSkirmish + StreakBonus(*call.Sender, battle, call.Now) +
                              MountBonus(call.World, *call.Sender, "bon_att", call.Now));
}

std::int64_t CritOf(const Call& call, const Battle& battle, std::int64_t multiplier, bool isBlocked) {
    const std::int64_t crit = CritAt(NumberIn(call.Sender->Wire, "lvl")) * multiplier;
    return WithAttackBonus(call, battle, crit) / (isBlocked ? 2 : 1);
}

// Hits one of three targets on somebody of the other team. A shield in front of the target takes half of the blow, and
// breaks. Gives "crit_result".
Document Strike(const Call& call, Battle& battle, std::int64_t line, Document& fighter, std::int64_t multiplier) {
    const std::int64_t team = 3 - NumberIn(fighter, "tm");
    std::vector<PlayerId> opponents;
    for (const auto& other : battle.Fighters(line))
        if (const PlayerId id = NumberIn(other.as_object(), "id"); other.at("tm") == team && id < FirstPlayerId)
            opponents.push_back(id);
    const PlayerId opponent = opponents[call.World.Draw(opponents.size())];

    std::int64_t& shields = NumberAt(OwnPerson(call.World, opponent), "sh");
    const bool isBlocked = static_cast<std::int64_t>(call.World.Draw(MostShields)) < shields;
    if (isBlocked) {
        --shields;
        ++NumberAt(fighter, "shc");
        fighter["shc_ts"] = call.Now;
    }
    return {{"block", isBlocked ? 1 : 0},
            {"pl", opponent},
            {"sc", CritOf(call, battle, multiplier, isBlocked)},
            {"sh", shields},
            {"xp", CritXp * multiplier},
            {"xpkill", isBlocked && shields == 0 ? LastShieldXp * multiplier : 0}};
}

// Every third blow misses the boss's weak spot, and counts half. Gives "crit_result".
Document StrikeBoss(const Call& call, const Battle& battle, std::int64_t multiplier) {
    const bool isBlocked = call.World.Draw(3) == 0;
    return {{"block", isBlocked ? 1 : 0},
            {"sc", CritOf(call, battle, multiplier, isBlocked)},
            {"xp", CritXp * multiplier * GoldFactor(call.World, battle, isBlocked ? "gm" : "gcm")}};
}

// Takes the stake and pays what the dice show. Gives "move".
Document Move(const Call& call, Battle& battle, std::int64_t line, Document& fighter, Document& answer) {
    Player& player = *call.Sender;
    const std::int64_t multiplier = NumberIn(call.Request, "multiplier");
    std::string_view forced = TextIn(call.Request, "dev_force_move");
    if (forced.empty()) forced = call.World.State<Dice>().Symbol;
    const Symbol symbol = ChooseSymbol(call.World, player, forced);
    const array slots = ChooseSlots(call.World, symbol, !forced.empty());
    const std::int64_t timesPair = slots == array(3, slots[0]) ? 2 * multiplier : multiplier;
    Document move{{"slots", slots}, {"type", static_cast<int>(symbol)}};
    AddEnergy(call.World, player, -multiplier, call.Now);

    const std::int64_t gold = GoldFactor(call.World, battle, "gm");
    std::int64_t value = 0, score = 0, xp = 0;
    switch (symbol) {
        case Attack:
            value = score = WithAttackBonus(call, battle, AttackAt(NumberIn(player.Wire, "lvl")) * timesPair);
            xp = AttackXp * multiplier * gold;
            break;
        case Crit: {
            const Document result = battle.Kind == BattleKind::BossEvent
                                        ? StrikeBoss(call, battle, multiplier)
                                        : Strike(call, battle, line, fighter, multiplier);
            value = score = NumberIn(result, "sc");
            xp = NumberIn(result, "xp") + NumberIn(result, "xpkill");
            move["crit_result"] = result;
            break;
        }
        case Energy:
            value = PairEnergy * timesPair;
            AddEnergy(call.World, player, value, call.Now);
            break;
        case Xp: value = xp = PairXp * timesPair * gold; break;
        case BigXp: value = xp = LargeXp * multiplier * gold; break;
        case Shield:
            value = std::min(timesPair, MostShields - NumberIn(player.Wire, "sh"));
            NumberAt(player.Wire, "sh") += value;
            break;
        case Gift:
            value = multiplier;
            OfferGiftChoice(call, multiplier, answer);
            break;
    }
    move["val"] = value;
    NumberAt(fighter, "sc") += score;
    battle.MarkChanged();
    AddXp(player, xp, answer);
    return move;
}

// Gives "shop_promo". Asking again does not make it last longer.
Document PromoteEnergy(const Call& call) {
    std::int64_t& end = call.Sender->Own.Number("promotion_end");
    if (end <= call.Now) end = call.Now + PromotionSeconds;
    Document promotions;
    for (const auto& product : call.World.StaticData.at("static_shops").as_array())
        if (product.at("is_promo") == true) promotions[Key(product.at("id").as_int64())] = end;
    return promotions;
}

// The line must be open, in a running battle of the sender's guild. Without enough energy the sender is offered some.
void Roll(const Call& call, Battle& battle, std::int64_t line, Document& answer) {
    Player& player = *call.Sender;
    Document& fighter = FighterOf(battle, line, player);
    const bool canPay = NumberIn(call.Request, "multiplier") <= NumberIn(player.Wire, "en");
    const Document move = canPay ? Move(call, battle, line, fighter, answer) : Document();

    // The sender's fighter always comes with it: by that the client knows that its roll is answered.
    Document log = DescribeLine(battle, line, array(1, fighter));
    if (const PlayerId opponent = NumberIn(DocumentIn(move, "crit_result"), "pl"))
        DocumentAt(log, Key(battle.Id))["critrel"] = array{player.Id(), opponent};
    Add(answer, {{"player", DescribeValues(player)}, {"battle_log", log}});
    if (canPay) {
        answer["move"] = move;
        TellWatchers(call.World, battle, {{"battle_log", log}}, call.Now, player.Id());
    } else {
        answer["shop_promo"] = PromoteEnergy(call);
    }
}

// The client has taken the stake already.
void ReturnStake(const Call& call, Document& answer, std::string_view why) {
    Refuse(answer, why);
    answer["player"] = DescribeValues(*call.Sender);
}

void CheckAndRoll(const Call& call, Document& answer) {
    const std::int64_t line = NumberIn(call.Request, "line");
    Battle* battle = AskedBattle(call, answer, line);
    if (!battle) {
        if (!answer.contains("error")) ReturnStake(call, answer, "This battle has ended.");
        return;
    }
    if (!battle->TeamOf(call.Sender->Guild()))
        answer["error"] = "not your battle";
    else if (NumberIn(call.Request, "multiplier") < 1)
        answer["error"] = "wrong multiplier";
    else if (line < battle->FinishedLines())
        ReturnStake(call, answer, "This line has ended.");
    else if (call.Now < battle->Start())
        ReturnStake(call, answer, "This battle has not begun.");
    else
        Roll(call, *battle, line, answer);
}

const Registered registered{{.Tasks = {{"logged/battle/move", CheckAndRoll},
                                       {"logged/tournament/move", CheckAndRoll},
                                       {"logged/bossevent/move", CheckAndRoll}},
                             .Controls = {{"symbol <name>|0", SetSymbol}}}};

}  // namespace

}  // namespace Server
