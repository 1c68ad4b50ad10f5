/*
 * Fills, shows and empties the players' gift inboxes, which are kept in Player::Own under "gifts".
 * Most content passes through Give, which drops what has expired, stores the rest by PutAmongGifts
 * under a new number and pushes it to the player. Guild mates' gifts come with the clock, battle
 * results from GiveResults, and gifts between players from a choice that OfferGiftChoice lays out
 * and SendChosenGift settles. Collecting goes the other way: RewardOf turns the gift into a
 * reward, which is granted as the gift leaves the inbox.
 */
#include "localserver/subjects/gifts/Gifts.h"

#include "localserver/subjects/battle/League.h"
#include "localserver/subjects/guild/Guilds.h"
#include "localserver/subjects/hero/Items.h"
#include "localserver/subjects/hero/Looks.h"
#include "localserver/subjects/player/History.h"
#include "localserver/subjects/player/Rewards.h"
#include "localserver/subjects/season/Seasons.h"
#include "localserver/world/Subject.h"

#include <algorithm>

namespace Server {

namespace {

constexpr std::int64_t XpType = 1, EnergyType = 2, ScoreType = 3, SuperXpType = 4, SuperEnergyType = 5,
                       SeasonPointsType = 10, GemsType = 11;
// A gift has room for three amounts, each a pair of type and count under its own keys.
constexpr std::pair<std::string_view, std::string_view> AmountKeys[] = {
    {"type", "cnt"}, {"type2", "cnt2"}, {"type3", "cnt3"}};
constexpr std::string_view GiftChoice = "giftselect";  // also in Player::Own, until the player has sent one
constexpr std::int64_t InboxLayout = 1, BattleLayout = 2;
constexpr std::int64_t WelcomeEnergy = 25, MateEnergy = 5, MateAttackPoints = 150;
// For taking part; as much again for a win, and for each title.
constexpr std::int64_t BattleXp = 30, BattleEnergy = 3, BattleSeasonPoints = 12;

Document GiftFrom(PlayerId sender, std::int64_t type, std::int64_t amount) {
    return {{"layout", InboxLayout}, {"sender", sender}, {"type", type}, {"cnt", amount}};
}

// Gives in the name of a guild mate drawn among the people present. Without a guild or such people
// nothing is given and nothing is drawn. `time` is when the gift arrives and may lie before `now`.
void GiveFromMate(World& world, Player& player, std::int64_t type, std::int64_t amount, std::int64_t time,
                  std::int64_t now) {
    if (player.Guild() == 0) return;
    const auto mates = PresentPeopleOf(world, player.Guild());
    if (!mates.empty()) Give(world, player, GiftFrom(mates[world.Draw(mates.size())], type, amount), time, now);
}

// One of the fighters' values, summed up over all lines.
struct Totals {
    Totals(const Battle& battle, std::string_view key) {
        for (const auto& line : battle.Wire.at("fighters").as_object())
            for (const auto& entry : line.value().as_array()) {
                const Document& fighter = entry.as_object();
                const PlayerId id = NumberIn(fighter, "id");
                // The best is kept up to date while the sums grow. With 50 for one fighter and 30
                // on each of two lines for another, the second takes over at 60. On a tie, whoever
                // reached the total first stays the best.
                const std::int64_t total = Of[id] += NumberIn(fighter, key);
                if (total <= Of[Best]) continue;
                Best = id;
                GuildOfBest = battle.GuildOf(NumberIn(fighter, "tm"));
            }
    }

    std::map<PlayerId, std::int64_t> Of;
    PlayerId Best = 0;  // nobody if all have 0
    GuildId GuildOfBest = 0;
};

// The title that earns a share on the player's own line. Empty if they have not scored there.
std::string_view TitleOnOwnLine(const Battle& battle, const Player& player) {
    // Compares the player with the marked fighters of the same team on this line. Equal best
    // scores share "Line1st", and any lower score above 0 earns "Line2nd": 40 against a best of
    // 70, for example.
    std::int64_t own = 0, best = 0;
    for (const auto& entry : battle.Wire.at("fighters").at(Key(PlayersLine)).as_array()) {
        const Document& fighter = entry.as_object();
        if (NumberIn(fighter, "ow") == 0 || NumberIn(fighter, "tm") != battle.TeamOf(player.Guild())) continue;
        const std::int64_t score = NumberIn(fighter, "sc");
        if (NumberIn(fighter, "id") == player.Id()) own = score;
        best = std::max(best, score);
    }
    return own == 0 ? "" : own == best ? "Line1st" : "Line2nd";
}

// A battle's summary shows its champion and its tank by their profiles.
void AddHonoured(const World& world, const Document& gift, Document& news, std::int64_t now) {
    for (const char* key : {"champion_id", "tank_id"})
        if (const PlayerId id = NumberIn(gift, key)) AddProfile(world, id, news, now);
}

void Welcome(World& world, Player& player, std::int64_t now) {
    // Starts the clock for the mates' gifts, so the first regular one falls due a full interval
    // from now.
    player.Own.Number("gift_ts") = now;
    GiveFromMate(world, player, EnergyType, WelcomeEnergy, now, now);
}

// Removes the gifts that have expired, and pushes those of guild mates that have fallen due.
void Advance(World& world, std::int64_t now) {
    for (auto& [id, player] : world.Players) {
        const auto hasExpired = [&](const auto& gift) { return NumberIn(gift.value().as_object(), "expts") <= now; };
        // Looks through a constant view first and changes the inbox only if something in it has
        // expired.
        if (std::ranges::any_of(std::as_const(player.Own)["gifts"], hasExpired))
            EraseExpired(player.Own["gifts"], "expts", now);

        // After a leap of the clock, those that would have expired by now are never made.
        const std::int64_t seconds = world.Settings.GiftSeconds;
        std::int64_t& last = player.Own.Number("gift_ts");
        last = std::min(last, now);  // the clock may have been ahead
        // Skips whole intervals, so the rhythm is kept. If a gift lived 86400 seconds, the
        // interval were 3600 and the last gift 100000 seconds old, then 13600 / 3600 gives 3
        // skipped steps. The next gift would be 85600 seconds old and still alive. The interval
        // must be above 0, both for this division and for the loop to end.
        last += std::max<std::int64_t>((now - GiftLifeSeconds - last) / seconds, 0) * seconds;
        while (last + seconds <= now) {
            // Looks at the number that PutAmongGifts will hand out next, so gifts 3, 6 and 9 bring
            // attack points. Battle results and other gifts use the same count.
            const bool isAttack = (player.Own.Number("gift_id") + 1) % 3 == 0;
            GiveFromMate(world, player, isAttack ? ScoreType : EnergyType, isAttack ? MateAttackPoints : MateEnergy,
                         last += seconds, now);
        }
    }
}

void GetGifts(const Call& call, Document& answer) {
    const Document gifts = call.Sender->Own["gifts"];
    answer["gifts"] = gifts;
    for (const auto& gift : gifts) AddHonoured(call.World, gift.value().as_object(), answer, call.Now);
}

// Translates a gift's types into the names a reward uses. Amounts of the same kind add up: both XP
// types go to "xp" and both energy types to "en". Attack points are not in the table, since
// CollectGift sees to them itself.
Document RewardOf(const Document& gift) {
    static const std::map<std::int64_t, std::string_view> stats{{XpType, "xp"},     {SuperXpType, "xp"},
                                                                {EnergyType, "en"}, {SuperEnergyType, "en"},
                                                                {GemsType, "gems"}, {SeasonPointsType, "spass_pts"}};
    boost::json::array items, copies;
    for (const auto& [item, amount] : {std::pair("skin1", "skin1_amount"), std::pair("skin2", "skin2_amount")}) {
        if (NumberIn(gift, item) == 0) continue;
        items.push_back(NumberIn(gift, item));
        // Items and copies are parallel lists. A gift that names an item without an amount counts
        // as one copy.
        copies.push_back(std::max<std::int64_t>(NumberIn(gift, amount), 1));
    }
    Document reward{{"skins", items}, {"skins_amount", copies}};
    for (const auto& [type, amount] : AmountKeys)
        if (const auto stat = stats.find(NumberIn(gift, type)); stat != stats.end())
            NumberAt(reward, stat->second) += NumberIn(gift, amount);
    return reward;
}

void CollectGift(const Call& call, Document& answer) {
    Player& player = *call.Sender;
    const std::string id = Key(NumberIn(call.Request, "gift_id"));
    // A copy, because the original is erased below while its content is still needed for the
    // reward.
    const Document gift = DocumentIn(player.Own["gifts"], id);
    // Attack points are tried before the gift is removed. If they cannot be added, the gift stays
    // in the inbox and can be collected later.
    if (NumberIn(gift, "type") == ScoreType &&
        !AddAttackPoints(call.World, player, NumberIn(gift, "cnt"), answer, call.Now)) {
        DocumentAt(answer, "gifts")[id] = gift;  // the client has taken it off its list already
        return;
    }
    if (!player.Own["gifts"].stable_erase(id)) answer["ysmg"] = "This gift is gone.";
    GrantReward(call.World, player, RewardOf(gift), answer);
    DocumentAt(answer, "gifts")[id] = Document{{"del", 1}};
}

void SendChosenGift(const Call& call, Document& answer) {
    boost::json::array& choice = call.Sender->Own.List(GiftChoice);
    const std::int64_t number = NumberIn(call.Request, "gift_no");
    // The client counts from 1, so number 1 is the first entry of the list.
    if (number < 1 || number > std::ssize(choice)) return Refuse(answer, "There is no gift to send.");
    const Document& chosen = choice[number - 1].as_object();
    // The world's own people have no inbox.
    if (const auto mate = call.World.Players.find(NumberIn(chosen, "pl")); mate != call.World.Players.end())
        Give(call.World, mate->second, GiftFrom(call.Sender->Id(), NumberIn(chosen, "t"), NumberIn(chosen, "v")),
             call.Now, call.Now);
    // One offer allows one gift, so the others go too, even when the chosen mate has no inbox.
    // This must come last, as `chosen` refers into the list.
    choice.clear();
}

// Shows an offer that is still open. As it also runs at login and restore, a player who left
// without choosing is asked again.
void AddGiftChoice(const Call& call, Document& answer) {
    const boost::json::array& choice = call.Sender->Own.List(GiftChoice);
    if (!choice.empty()) answer[GiftChoice] = choice;
    for (const auto& gift : choice) AddProfile(call.World, NumberIn(gift.as_object(), "pl"), answer, call.Now);
}

const Registered registered{
    {.Welcome = Welcome,
     .Advance = Advance,
     .Tasks = {{"logged/player/getgifts", GetGifts},
               {"logged/player/collectgift", CollectGift},
               {"logged/battle/sendgift", SendChosenGift}},
     .Additions = {
         {LoginTask, GetGifts}, {LoginTask, AddGiftChoice}, {RestoreTask, GetGifts}, {RestoreTask, AddGiftChoice}}}};

}  // namespace

std::string PutAmongGifts(Player& player, const Document& content, std::int64_t time) {
    Document gift{{"ts", time}, {"expts", time + GiftLifeSeconds}, {"g1", 0}, {"g2", 0}, {"r1", 0}, {"r2", 0}};
    Add(gift, content);
    // The count goes up before it is used and is not lowered when a gift goes, so a number is not
    // handed out twice.
    const std::string id = Key(++player.Own.Number("gift_id"));
    player.Own["gifts"][id] = std::move(gift);
    return id;
}

void Give(World& world, Player& player, const Document& content, std::int64_t time, std::int64_t now) {
    // A gift whose life is already over is neither stored nor announced. The content's own expiry
    // outranks the usual lifetime.
    if ((content.contains("expts") ? NumberIn(content, "expts") : time + GiftLifeSeconds) <= now) return;
    const std::string id = PutAmongGifts(player, content, time);
    Document news{{"gifts", Only(player.Own["gifts"], {id})}};
    AddHonoured(world, content, news, now);
    world.Tell(player.Id(), news, now);
}

// Puts a summary of the battle into the inbox of each player whose guild took part, including
// those who did not fight. Each entry in `details` is worth one share, and the reward is the
// number of entries times the base amounts.
void GiveResults(World& world, const Battle& battle, const Document& marks, std::int64_t now) {
    Totals scores(battle, "sc"), shields(battle, "shc");
    for (auto& [id, player] : world.Players) {
        const std::int64_t team = battle.TeamOf(player.Guild());
        if (!team) continue;
        const Document share{{"xp", BattleXp}, {"en", BattleEnergy}, {"spass", BattleSeasonPoints}};
        // Having fought means having scored. If nobody has, the best is 0 and matches no fighter,
        // so there is no champion.
        const bool hasFought = scores.Of[id] > 0;
        Document details{{hasFought ? "Battle" : "Division", share}};  // StaticData.json calls it the guild's share
        if (hasFought && battle.Winner() == team) details["WinBattle"] = share;
        if (scores.Best == id) details["Champion"] = share;
        if (shields.Best == id) details["Tank"] = share;
        if (const auto title = TitleOnOwnLine(battle, player); !title.empty()) details[title] = share;
        // Counted once the titles are in. Fighting, winning, being champion and "Line1st" make 4
        // shares: 120 XP, 12 energy and 48 season points. A player who earned nothing but
        // "Division" gets 30, 3 and 12.
        const std::int64_t shares = std::ssize(details);
        if (hasFought) {
            NoteWin(world, player, Win::Line, battle.LinesWon.at(team));
            NoteWin(world, player, Win::Battle, details.contains("WinBattle"));
            NoteWin(world, player, Win::Tank, details.contains("Tank"));
        }

        Document result = Only(battle.Wire, {"r1", "r2"});
        Add(result, {{"layout", BattleLayout},
                     {"g1", battle.GuildOf(1)},
                     {"g2", battle.GuildOf(2)},
                     {"pg", player.Guild()},
                     {"season_day", NumberIn(battle.Wire, "sday")},
                     {"type", XpType},
                     {"cnt", shares * BattleXp},
                     {"type2", EnergyType},
                     {"cnt2", shares * BattleEnergy},
                     {"type3", SeasonPointsType},
                     {"cnt3", shares * BattleSeasonPoints},
                     {"details", details},
                     {"own_sc", scores.Of[id]},
                     {"own_shc", shields.Of[id]},
                     {"champion_id", scores.Best},
                     {"champion_sc", scores.Of[scores.Best]},
                     {"champion_guild_id", scores.GuildOfBest},
                     {"tank_id", shields.Best},
                     {"tank_sc", shields.Of[shields.Best]},
                     {"tank_guild_id", shields.GuildOfBest}});
        Add(result, marks);
        // Whoever closes the game finds it tomorrow.
        if (hasFought) result["expts"] = battle.End() + ResultLifeSeconds;
        // Dated at the end of the battle, not at `now`. If the clock has leapt past the result's
        // expiry, Give drops it.
        Give(world, player, result, battle.End(), now);
    }
}

// Each kind of reward has its fixed place, so a gift of energy alone fills "type2" and leaves
// "type" out. RewardOf reads the pairs one by one, and such a gap does no harm there.
Document GiftOf(const Document& reward) {
    Document gift;
    if (const std::int64_t xp = NumberIn(reward, "xp")) Add(gift, {{"type", XpType}, {"cnt", xp}});
    if (const std::int64_t energy = NumberIn(reward, "en")) Add(gift, {{"type2", EnergyType}, {"cnt2", energy}});
    if (const std::int64_t gems = NumberIn(reward, "gems")) Add(gift, {{"type3", GemsType}, {"cnt3", gems}});
    if (const ItemId item = NumberIn(reward, "skin")) Add(gift, {{"skin1", item}, {"skin1_amount", 1}});
    return gift;
}

void OfferGiftChoice(const Call& call, std::int64_t multiplier, Document& answer) {
    Player& player = *call.Sender;
    auto mates = MembersOf(call.World, player.Guild());
    std::erase(mates, player.Id());
    // Alone in the guild, the player gets somebody from its fighters instead. The list must not be
    // empty from here on, since the draw and the remainder below use its size.
    if (mates.empty()) mates = FightersOf(call.World, player.Guild(), 1);

    // One draw sets the starting point, and the three gifts then go to mates in a row, wrapping at
    // the end. With two mates and a start at 1, they are for the second, the first and the second
    // again.
    std::size_t mate = call.World.Draw(mates.size());
    boost::json::array& choice = player.Own.List(GiftChoice);
    // A new offer replaces one that was not answered.
    choice.clear();
    const std::int64_t bonus = MountBonus(call.World, player, "bon_gift", call.Now);
    // The multiplier comes first and the bonus on top: with a multiplier of 2 the amounts are 20
    // energy, 120 XP and 30 energy before Raised applies the bonus.
    for (const auto& [type, amount] : {std::pair(EnergyType, 10), std::pair(XpType, 60), std::pair(EnergyType, 15)})
        choice.push_back(
            {{"t", type}, {"v", Raised(amount * multiplier, bonus)}, {"pl", mates[mate++ % mates.size()]}});
    AddGiftChoice(call, answer);
}

}  // namespace Server
