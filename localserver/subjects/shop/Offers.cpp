/*
 * Keeps each player's offers, under their keys, in the player's own "offers", each with a count of
 * how often it was taken and perhaps an end. A login or a request for the offers starts those that
 * run for a time, or brings the offer of the day where they take turns. GiveOffer counts an offer,
 * hands over its goods and puts up the offers that it reveals. Free daily offers that were taken
 * come back at midnight, or when RenewFreeOffers is called for a skipped day. Energy from the shop
 * is sold apart from these offers, for gems.
 */
#include "localserver/subjects/shop/Offers.h"

#include "localserver/subjects/player/Rewards.h"
#include "localserver/subjects/season/Seasons.h"
#include "localserver/world/Subject.h"

#include <algorithm>
#include <utility>

namespace Server {

namespace {

// It is 0 while no claim waits for a renewal.
constexpr std::string_view FreeOffersEnd = "free_offers_end";  // the midnight after the last claim
// FirstDay is the number of a day on the clock, but LastOfferDay is counted from FirstDay and
// includes skipped days, so the two cannot be compared.
constexpr std::string_view FirstDay = "first_day", LastOfferDay = "last_offer_day";

// An offer that runs for a time begins anew, unless it is running.
void Start(const World& world, std::string_view key, Document& offer, std::int64_t now) {
    const std::int64_t seconds = NumberIn(DocumentIn(world.Content, "OfferSeconds"), key);
    // Without a duration in the content, the offer is left as it is. At the very second of its end
    // it can begin again, which fits IsOnSale.
    if (seconds == 0 || now < NumberIn(offer, "exp")) return;
    offer["exp"] = now + seconds;
    offer["cnt"] = 0;
}

// Where offers take turns, a new player begins without those that run for a time.
void Welcome(World& world, Player& player, std::int64_t now) {
    player.Own.Number(FirstDay) = now / Day;
    if (!world.Settings.OffersTakeTurns) return;
    for (const auto& entry : DocumentIn(world.Content, "OfferSeconds")) player.Own["offers"].stable_erase(entry.key());
}

// One each day, from the player's second day on. A popup announces it only when it comes.
void BringOfferOfTheDay(const World& world, Player& player, std::int64_t now) {
    Document& offers = player.Own["offers"];
    // Done before the return below, so that a second login on the same day does not announce the
    // offer again.
    for (auto& entry : offers)
        for (const char* announcement : {"prm", "i5"}) entry.value().as_object().stable_erase(announcement);

    // A player who first came on day 100 and has skipped one day is on day 3 when the clock says
    // 102.
    const std::int64_t day = now / Day + player.Own.Number("skipped_days") - player.Own.Number(FirstDay);
    // On the first day, 0, nothing is noted down. After that the day is stored as it is compared,
    // so each offer comes once. Offers of days on which the player stayed away are not made up
    // for.
    if (day < 1 || std::exchange(player.Own.Number(LastOfferDay), day) == day) return;
    const auto& turns = ListIn(world.Content, "OfferTurns");
    // With three turns, days 1 and 4 both bring the first.
    const std::string key = Key(turns.at((day - 1) % turns.size()).as_int64());
    // A new copy takes the place of the one from an earlier turn, together with its count and end,
    // and has its announcements again.
    offers[key] = DocumentIn(DocumentIn(DocumentIn(world.Content, "Belongings"), "offers"), key);
    Start(world, key, DocumentAt(offers, key), now);
}

void StartOffers(const Call& call, Document& answer) {
    Document& offers = call.Sender->Own["offers"];
    if (call.World.Settings.OffersTakeTurns)
        BringOfferOfTheDay(call.World, *call.Sender, call.Now);
    else
        for (auto& entry : offers) Start(call.World, entry.key(), entry.value().as_object(), call.Now);
    answer["offers"] = offers;
}

void GiveGoods(const World& world, Player& player, const Document& goods, Document& answer) {
    constexpr std::pair<const char*, const char*> Places[] = {
        {"skin", "c1"}, {"skin2", "c2"}, {"skin3", "c3"}, {"skin4", "c4"}};
    boost::json::array items, amounts;
    // Turns the numbered fields into two lists that run side by side. A "skin" of 7 without "c1"
    // and a "skin3" of 9 with a "c3" of 5 become 7, 9 and 1, 5: empty places leave no gap, and a
    // missing amount counts as 1.
    for (const auto& [item, amount] : Places) {
        if (NumberIn(goods, item) == 0) continue;
        items.push_back(NumberIn(goods, item));
        amounts.push_back(std::max<std::int64_t>(1, NumberIn(goods, amount)));
    }
    Document reward = Only(goods, {"en", "gems"});
    reward["skins"] = items;
    reward["skins_amount"] = amounts;
    GrantReward(world, player, reward, answer);

    if (NumberIn(goods, "pass") == 0) return;
    // The pass runs to the end of the season, however late it is bought. Claiming a premium reward
    // compares this time with now.
    DocumentAt(player.Wire, "spass")["ex"] = SeasonEnd(world);
    DocumentAt(answer, "player")["spass"] = DocumentIn(player.Wire, "spass");
}

void ClaimFreeOffer(const Call& call, Document& answer) {
    Player& player = *call.Sender;
    const std::string key = Key(NumberIn(call.Request, "offer_id"));
    const Document& offer = DocumentIn(player.Own["offers"], key);
    // A key that the player does not have gives an empty offer, which is never on sale. Offers
    // with a price are refused, since this request gives them for nothing.
    if (!IsOnSale(offer, call.Now) || NumberIn(offer, "pr") != 0) return Refuse(answer, "This offer is not on sale.");
    GiveOffer(call.World, player, key, call.Now, answer);
    player.Own.Number(FreeOffersEnd) = (call.Now / Day + 1) * Day;
}

void BuyEnergy(const Call& call, Document& answer) {
    Player& player = *call.Sender;
    for (const auto& entry : ListIn(call.World.StaticData, "static_shops")) {
        const Document& product = entry.as_object();
        if (NumberIn(product, "id") != NumberIn(call.Request, "shop_id")) continue;
        // Leaves the loop for the refusal below, so a promotion that is over looks the same as an
        // unknown product.
        if (product.at("is_promo") == true && player.Own.Number("promotion_end") <= call.Now) break;
        if (NumberIn(player.Wire, "gems") < NumberIn(product, "pr")) return Refuse(answer, "You have too few gems.");
        NumberAt(player.Wire, "gems") -= NumberIn(product, "pr");
        GrantReward(call.World, player, DocumentIn(product, "rewards"), answer);
        return;
    }
    Refuse(answer, "This offer is not on sale.");
}

void PassMidnight(World& world, std::int64_t now) {
    for (auto& [id, player] : world.Players) {
        std::int64_t& end = player.Own.Number(FreeOffersEnd);
        // A claim made while the clock was on day 105 would wait until day 106. With the clock
        // back on day 100, the wait shrinks to the next midnight. An end of 0 stays 0.
        end = std::min(end, (now / Day + 1) * Day);  // the clock may have been ahead
        if (end != 0 && end <= now) RenewFreeOffers(world, player, now);
    }
}

const Registered registered{{.Data = "Offers.json",
                             .Welcome = Welcome,
                             .Advance = PassMidnight,
                             .Tasks = {{"logged/offer/freeverify", ClaimFreeOffer},
                                       {"logged/offer/getoffers", StartOffers},
                                       {"logged/player/shopbuy", BuyEnergy}},
                             .Additions = {{LoginTask, StartOffers}}}};

}  // namespace

bool IsOnSale(const Document& offer, std::int64_t now) {
    const std::int64_t end = NumberIn(offer, "exp"), limit = NumberIn(offer, "lim");
    // An end or a limit of 0 or less means that there is none.
    return !offer.empty() && (end <= 0 || now < end) && (limit <= 0 || NumberIn(offer, "cnt") < limit);
}

bool GiveOffer(const World& world, Player& player, std::string_view key, std::int64_t now, Document& answer) {
    Document& offers = player.Own["offers"];
    if (!offers.contains(key)) return false;
    // The offer must have been found on sale by the caller, since only its presence is checked
    // here. It is counted before it is copied to the answer, so the client sees the new count.
    ++NumberAt(DocumentAt(offers, key), "cnt");
    GiveGoods(world, player, DocumentIn(DocumentIn(offers, key), "rw"), answer);
    DocumentAt(answer, "offers")[key] = offers.at(key);

    for (const auto& next : DocumentIn(DocumentIn(world.Content, "RevealedBy"), key)) {
        // Adding an offer can move the others in memory, so each use looks its offer up by key
        // again.
        offers[next.key()] = next.value();
        Start(world, next.key(), DocumentAt(offers, next.key()), now);
        DocumentAt(answer, "offers")[next.key()] = offers.at(next.key());
    }
    return true;
}

void RenewFreeOffers(World& world, Player& player, std::int64_t now) {
    // Cleared first, so that the next midnight does not renew the same claim again.
    player.Own.Number(FreeOffersEnd) = 0;
    Document renewed;
    for (auto& entry : player.Own["offers"]) {
        Document& offer = entry.value().as_object();
        // Offers that were not taken need no change, and the player is told only of those that did
        // change.
        if (TextIn(offer, "typ") != "DailyFree" || NumberIn(offer, "cnt") == 0) continue;
        offer["cnt"] = 0;
        renewed[entry.key()] = offer;
    }
    if (!renewed.empty()) world.Tell(player.Id(), {{"offers", renewed}}, now);
}

}  // namespace Server
