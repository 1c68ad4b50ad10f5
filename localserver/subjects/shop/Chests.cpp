// The season's chests: which are on offer, what they cost, and what comes out.
#include "localserver/subjects/hero/Items.h"
#include "localserver/subjects/player/Rewards.h"
#include "localserver/world/Subject.h"

#include <algorithm>
#include <utility>

namespace Server {

namespace {

// ManyChests is the only count allowed besides 1, and also the number of the chest that makes up
// for a missing top quality.
constexpr std::int64_t TopQuality = 4, ManyChests = 10;
constexpr std::string_view EventEnd = "event_chest_end";

const Document& WithId(const boost::json::array& list, std::int64_t id) {
    // Stands for an id that is not in the list, so that a reference can be returned and callers
    // can test it with empty().
    static const Document none;
    const auto found = std::ranges::find_if(list, [id](const auto& entry) { return entry.at("id") == id; });
    return found == list.end() ? none : found->as_object();
}

// The items differ by product.
void Open(World& world, std::int64_t) {
    for (auto& chest : world.StaticData.at("static_chests").as_array())
        Add(chest.as_object(),
            DocumentIn(DocumentIn(world.Content, "ChestItems"), Key(NumberIn(chest.as_object(), "id"))));
}

// An event chest lasts an hour, from the first login after the last one's end.
void AddChests(const Call& call, Document& answer) {
    // One end for all event chests of a player, changed in place. A login at 10:00 sets it to
    // 11:00, one at 10:40 leaves it, and one at 11:30 sets it to 12:30.
    std::int64_t& end = call.Sender->Own.Number(EventEnd);
    if (end <= call.Now) end = call.Now + Hour;
    // A copy, since the end differs by player and the content is shared.
    boost::json::array entries = ListIn(call.World.Content, "SeasonChests");
    for (auto& entry : entries)
        if (entry.as_object().contains("ck")) entry.as_object()["e"] = end;
    DocumentAt(answer, "season")["chests"] = entries;
}

// Takes copies of the item `only`, or with 0 any keys that open every chest.
bool PayKeys(const Call& call, ItemId only, std::int64_t price, Document& answer) {
    // Payments are gathered first and taken only when they cover the whole price, so a player with
    // too few keys loses none.
    std::vector<std::pair<ItemId, std::int64_t>> payments;
    for (const auto& entry : ListIn(call.World.StaticData, "static_skins")) {
        const ItemId id = NumberIn(entry.as_object(), "id");
        if (only ? id != only : NumberIn(entry.as_object(), "t") != KeyItem) continue;
        // For a price of 10, with 4 copies of one key and 7 of another, this takes 4 and then 6.
        // Once the price is down to 0, later keys count 0 and are left out.
        const std::int64_t count = std::min(price, CopiesOf(*call.Sender, id));
        if (count > 0) payments.emplace_back(id, count);
        price -= count;
    }
    if (price > 0) return false;
    for (const auto& [id, count] : payments) AddCopies(*call.Sender, id, -count, answer);
    return true;
}

bool Pay(const Call& call, const Document& chest, const Document& entry, std::int64_t count, Document& answer) {
    // Event chests take keys only, one for each chest. Others take keys if the request asks for it
    // and the entry allows it, or else gems. In every case false means that nothing was taken.
    if (NumberIn(chest, "is_ev")) return PayKeys(call, NumberIn(entry, "ck"), count, answer);
    if (NumberIn(call.Request, "for_key")) return NumberIn(entry, "op_fr") && PayKeys(call, 0, count, answer);
    const std::int64_t price = NumberIn(chest, count == 1 ? "pr1" : "pr10");
    if (NumberIn(call.Sender->Wire, "gems") < price) return false;
    NumberAt(call.Sender->Wire, "gems") -= price;
    return true;
}

std::int64_t DrawQuality(World& world, const Document& chest) {
    // A number from 0 to 99.99, to match chances in percent.
    double draw = static_cast<double>(world.Draw(10'000)) / 100;
    std::int64_t quality = 1;
    for (const auto& chance : ListIn(chest, "prv_qual"))
        if ((draw -= chance.to_number<double>()) >= 0) ++quality;
    // The chances may add up to less than 100, or rounding may leave a rest, and then the draw
    // gets past them all.
    return std::min(quality, TopQuality);
}

// Gives an item of that quality. If the chest has none, and mostly for the lowest quality, it gives one of its amounts.
Document DrawReward(World& world, const Document& chest, std::int64_t quality) {
    std::vector<ItemId> items;
    for (const auto& id : ListIn(chest, "prv_skins"))
        if (NumberIn(ItemOf(world, id.as_int64()), "q") == quality) items.push_back(id.as_int64());
    // From quality 2 up, an item comes whenever the chest has one. For quality 1 it comes in one
    // of four draws.
    if (!items.empty() && (quality > 1 || world.Draw(4) == 0)) return {{"skin", items[world.Draw(items.size())]}};

    constexpr std::pair<const char*, const char*> Kinds[] = {{"en", "prv_en"}, {"gems", "prv_gems"}, {"xp", "prv_xp"}};
    // The three kinds are equally likely, and so are the amounts in the list of the chosen kind.
    const auto& [kind, list] = Kinds[world.Draw(std::size(Kinds))];
    const auto& amounts = ListIn(chest, list);
    return {{kind, amounts.at(world.Draw(amounts.size()))}};
}

void OpenChests(const Call& call, Document& answer) {
    const std::int64_t id = NumberIn(call.Request, "chest_id"), count = NumberIn(call.Request, "ntimes");
    const Document& chest = WithId(ListIn(call.World.StaticData, "static_chests"), id);
    const Document& entry = WithId(ListIn(call.World.Content, "SeasonChests"), id);
    // The chest ends a second later than for the client, since a request that was sent in time may come late.
    const bool hasEnded = entry.contains("ck") && call.Sender->Own.Number(EventEnd) < call.Now;
    // All of this is checked before Pay, which is the first step that takes anything from the
    // player.
    if (entry.empty() || hasEnded || (count != 1 && count != ManyChests))
        return Refuse(answer, "This chest is not on offer.");
    if (!Pay(call, chest, entry, count, answer)) return Refuse(answer, "You cannot pay for this chest.");

    boost::json::array result;
    bool hasTopItem = false;
    for (std::int64_t number = 1; number <= count; ++number) {
        // The last of ten is raised to the top quality if none of the nine before it had that. A
        // single chest never gets this far. If the chest has no item of that quality, DrawReward
        // gives an amount instead.
        const std::int64_t quality = number == ManyChests && !hasTopItem ? TopQuality : DrawQuality(call.World, chest);
        hasTopItem |= quality == TopQuality;
        Document reward = DrawReward(call.World, chest, quality);
        // Added after the reward is granted, so it only tells the client what GrantReward
        // returned.
        if (const std::int64_t energy = GrantReward(call.World, *call.Sender, reward, answer)) reward["dupen"] = energy;
        result.push_back(std::move(reward));
    }
    answer["chest_result"] = result;
}

const Registered registered{{.Data = "Chests.json",
                             .Open = Open,
                             .Tasks = {{"logged/player/openchest", OpenChests}},
                             .Additions = {{LoginTask, AddChests}}}};

}  // namespace

}  // namespace Server
