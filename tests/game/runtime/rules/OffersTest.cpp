/*
 * Checks which offers and energy products are listed, in what place and for how long. A test fills
 * the root through Fill or Send, turns the lists of PlayerOffers into short strings with Names,
 * and moves the server's clock with PassTo. The fixture counts UpdateOffersEventData, so that a
 * test can tell a list that changed from one that was also announced. The root, the clock and the
 * stored seen lists carry over from step to step within a test, so the order of the steps matters.
 */
#include "game/runtime/rules/PlayerOffers.h"
#include "tests/support/game/DescribeItems.h"
#include "tests/support/game/GameTest.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

std::string Name(const Logic::Offer& offer) {
    return std::to_string(offer.Id()) + (offer.ReplacedOffer ? fmt::format(">{}", offer.ReplacedOffer->Id) : "");
}
// The replaced product is a ShopProduct itself, so it is named by a recursive call, unlike a
// replaced offer, which gives just its id.
std::string Name(const ShopProduct& product) {
    return std::to_string(product.Id()) + (product.ReplacedProduct ? ">" + Name(*product.ReplacedProduct) : "");
}

// "11>10 12": offer 11 in place of 10, then 12.
template <class Items>
std::string Names(const Items& items) {
    std::string names;
    for (const auto& item : items) names += (names.empty() ? "" : " ") + Name(*item);
    return names;
}

// The server's clock begins at 1000.
class OffersTest : public GameTest {
protected:
    OffersTest() {
        Fill(R"({"ts": 1000})");
        Listen<UpdateOffersEventData>([this] { ++_updates; });
    }

    PlayerOffers& Offers() { return Gameplay().PlayerOffers(); }
    // Takes the inside of the offers object. What is sent is merged with the offers already in the
    // root, so later sends add to earlier ones.
    void Send(std::string_view offers) { Fill(fmt::format(R"({{"offers": {{{}}}}})", offers)); }
    void ClearRoot() {
        Data().Clear();
        Data().ServerTimestamp.Set(1000);
    }
    void PassTo(std::int64_t now) {
        Data().ServerTimestamp.Set(now);
        Step();
        Step();
    }

    int _updates = 0;
};

TEST_F(OffersTest, APromotionTakesThePlaceOfAPackWhicheverComesFirst) {
    // An end equal to the clock of 1000 is past. A pack that has ended can still be replaced, but
    // a promotion that has ended or is used up gives the place back. 4294967306 is 2^32 + 10 and
    // would match offer 10 if it were cut to 32 bits. A FlashSale names the pack it refers to, yet
    // leaves it in the gem list.
    const struct {
        const char *Pack, *Promotion, *Gems, *Special, *Flash;
    } cases[] = {
        {R"("exp": 0)", R"("typ": "PromoRandomOne", "repl": 10)", "11>10", "", ""},
        {R"("exp": 2000)", R"("typ": "PromoSeasonAll", "repl": 10)", "11>10", "", ""},
        {R"("exp": 1000)", R"("typ": "PromoSeasonAll", "repl": 10)", "11>10", "", ""},
        {R"("exp": -1)", R"("typ": "PromoSeasonAll", "repl": 10, "exp": 1000)", "10", "", ""},
        {R"("exp": 0)", R"("typ": "PromoSeasonAll", "repl": 10, "lim": 1, "cnt": 1)", "10", "", ""},
        {R"("exp": 0)", R"("typ": "PromoSeasonAll", "repl": 99)", "10", "", ""},
        {R"("exp": 0)", R"("typ": "PromoSeasonAll", "repl": 4294967306)", "10", "", ""},
        {R"("lim": 2, "cnt": 1)", R"("typ": "PromoRandomOne")", "10", "11", ""},
        {R"("lim": 2, "cnt": 2)", R"("typ": "PromoRandomOne", "lim": 1, "cnt": 1)", "", "", ""},
        {R"("exp": 0)", R"("typ": "FlashSale", "repl": 10)", "10", "", "11>10"},
        {R"("exp": 900)", R"("typ": "PromoSeasonAllPack", "repl": 10)", "", "", "11>10"},
        {R"("exp": 0)", R"("typ": "Flash", "exp": 900)", "10", "", ""},
    };
    for (const auto& c : cases) {
        const std::string pack = fmt::format(R"("10": {{"typ": "Gem", {}}})", c.Pack);
        const std::string promotion = fmt::format(R"("11": {{{}}})", c.Promotion);
        // Both orders are sent, because a promotion may come before the pack that it replaces.
        for (const std::string& offers : {pack + "," + promotion, promotion + "," + pack}) {
            SCOPED_TRACE(offers);
            ClearRoot();
            Send(offers);
            EXPECT_EQ(Names(Offers().GemOffers.Get()), c.Gems);
            EXPECT_EQ(Names(Offers().SpecialOffers.Get()), c.Special);
            EXPECT_EQ(Names(Offers().FlashOffers.Get()), c.Flash);
            EXPECT_EQ(Offers().GemOffers.IsPromoOfferAvailable(), c.Gems == std::string("11>10"));
            EXPECT_EQ(Offers().GetOffer(10) != nullptr, c.Gems == std::string("10"));
        }
    }
}

TEST_F(OffersTest, TheShopListsOffersByPriceAndChainOffersLast) {
    EXPECT_FALSE(Offers().GetSeasonPassOffer());
    Send(R"("9": {"typ": "Chain", "pr": 2}, "8": {"typ": "Chain", "pr": 1, "featured": 1},
            "7": {"typ": "Flash", "pr": 5}, "6": {"typ": "PromoSeasonAll", "pr": 5}, "5": {"typ": "Flash", "pr": 5},
            "4": {"typ": "Flash", "pr": 3, "featured": 2}, "3": {"typ": "Chain", "exp": 5},
            "2": {"typ": "SeasonPass", "exp": 5}, "1": {"typ": "DailyFree", "lim": 1, "cnt": 1})");

    // By rising price: 4 costs 3, then 6, 7 and 5 cost 5, where the special offer precedes the
    // flash ones. Chain offers follow even though 8 costs 1. The argument false leaves out the
    // featured 4 and 8.
    EXPECT_EQ(Names(Offers().GetShopSpecialOffers(true)), "4 6 7 5 8 9");
    EXPECT_EQ(Names(Offers().GetShopSpecialOffers(false)), "6 7 5 9");
    EXPECT_EQ(Names(Offers().GetFeaturedOffers()), "4 8");
    // The free offer stays listed after its one use, and the season pass offer is given although
    // it ended at 5; GetOffer finds the first but not the second.
    EXPECT_EQ(Names(Offers().GemOffers.GetFreeOffers()), "1");
    EXPECT_THAT(Offers().GemOffers.Get(), IsEmpty());
    EXPECT_EQ(Offers().GetSeasonPassOffer()->Id(), 2);
    for (const int id : {1, 6, 7, 9}) EXPECT_TRUE(Offers().GetOffer(id)) << id;
    for (const int id : {2, 3}) EXPECT_FALSE(Offers().GetOffer(id)) << id;
}

TEST_F(OffersTest, EachOfferGoesAtItsEndAndTheScreensAreTold) {
    Send(R"("1": {"typ": "Flash", "exp": 1200}, "2": {"typ": "Flash", "exp": 1100}, "3": {"typ": "Flash"})");
    const struct {
        int Now, Updates;
        const char* Listed;
    } steps[] = {{1000, 0, "1 2 3"}, {1098, 0, "1 2 3"}, {1100, 1, "1 3"}, {1200, 1, "3"}, {9000, 0, "3"}};
    for (const auto& step : steps) {
        // Reset for each step, so the table holds the events of that step alone and those from
        // Send are dropped.
        _updates = 0;
        PassTo(step.Now);
        EXPECT_EQ(_updates, step.Updates) << step.Now;
        EXPECT_EQ(Names(Offers().FlashOffers.Get()), step.Listed) << step.Now;
    }
}

TEST_F(OffersTest, EnergyPromotionsReplaceProductsWhileTheyRun) {
    EnergyOffers& energy = Offers().EnergyOffers;
    Fill(R"({"static_shops": [{"id": 1}, {"id": 5, "is_promo": true, "repl": 1}, {"id": 6, "is_promo": true, "repl": 2},
                              {"id": 2}, {"id": 7, "is_promo": true}]})");
    // Promotional products stay hidden until shop_promo gives them an end.
    EXPECT_EQ(Names(energy.Get()), "1 2");
    EXPECT_FALSE(energy.GetPromoOffer());

    Fill(R"({"shop_promo": {"7": 1100}})");
    EXPECT_FALSE(energy.IsSomethingNew());  // it replaces nothing
    // Product 7 is kept although this document leaves it out. The other two take the places of the
    // products they replace, 7 comes last, and GetPromoOffer picks the nearest end: 1100 before
    // 1200 and 1300.
    Fill(R"({"shop_promo": {"6": 1200, "5": 1300}})");
    EXPECT_EQ(Names(energy.Get()), "5>1 6>2 7");
    EXPECT_EQ(energy.GetPromoOffer()->Id(), 7);
    EXPECT_TRUE(Offers().IsSomethingNew());

    PassTo(1100);
    EXPECT_EQ(energy.GetPromoOffer()->EndTimestamp, 1200);
    PassTo(1200);
    EXPECT_EQ(Names(energy.Get()), "5>1 2");

    // Neither the clear nor an empty shop_promo removes the stored promotions, and ended ones stay
    // among them.
    ClearRoot();
    Fill(R"({"shop_promo": {}})");
    LocalData().ShopPromotions.Clear();  // it is read from the storage again
    EXPECT_EQ(LocalData().ShopPromotions.Get(), (LocalDataManager::Promotions{{7, 1100}, {6, 1200}, {5, 1300}}));
}

TEST_F(OffersTest, TheNextPlayerIsNotOfferedTheFormerOnesPromotion) {
    Fill(R"({"static_shops": [{"id": 1}, {"id": 5, "is_promo": true, "repl": 1}], "shop_promo": {"5": 1300}})");
    EXPECT_EQ(Names(Offers().EnergyOffers.Get()), "5>1");
    Fill(R"({"login": {"id": 7, "token": "another"}})");
    EXPECT_EQ(Names(Offers().EnergyOffers.Get()), "1");
}

TEST_F(OffersTest, OnlyUnseenOffersRaiseTheBadgeAndGoneOnesAreForgotten) {
    int seenEvents = 0;
    Listen<SeenOffersUpdatedEventData>([&] { ++seenEvents; });
    Send(R"("1": {"typ": "Gem"})");
    int id = 1;
    // Gem offer 1 raises no badge. These types get the ids 2 to 6: the free one is 2 and the
    // chains are 5 and 6, each new until the mark at the end of its round.
    for (const char* type : {"DailyFree", "Flash", "PromoSeasonAll", "Chain", "Chain"}) {
        EXPECT_FALSE(Offers().IsSomethingNew()) << type;
        Send(fmt::format(R"("{}": {{"typ": "{}"}})", ++id, type));
        EXPECT_TRUE(Offers().IsSomethingNew()) << type;
        EXPECT_EQ(Offers().GemOffers.IsSomethingNewInFreeOffers(), id == 2);
        const auto chain = Offers().ChainOffers.GetNewChainOffer();
        EXPECT_EQ(chain ? chain->Id() : 0, id >= 5 ? id : 0);
        Offers().MarkAsSeenAll();
    }

    // Deleting 5 takes it off the seen list too, and raises no event beyond the five from the five
    // marks.
    Send(R"("5": {"del": 1})");
    EXPECT_FALSE(Offers().IsSomethingNew());
    EXPECT_THAT(LocalData().SeenChainOffers.Get(), ElementsAre(6));
    EXPECT_EQ(seenEvents, 5);

    Send(R"("7": {"typ": "PromoRandomOne", "repl": 2})");
    Offers().MarkAsSeenAll();  // on caches that nobody has asked since
    EXPECT_EQ(Names(Offers().GemOffers.GetFreeOffers()), "2");
    EXPECT_FALSE(Offers().GemOffers.IsSomethingNewInFreeOffers());
    EXPECT_FALSE(Offers().IsSomethingNew());
}

TEST_F(OffersTest, FreeGemsAreNewAgainAfterTheDailyReload) {
    Fill(R"({"player": {"nj_ts": 5000}, "offers": {"1": {"typ": "DailyFree"}}})");
    Offers().MarkAsSeenAll();
    Fill(R"({"player": {"nj_ts": 5000}})");
    EXPECT_FALSE(Offers().IsSomethingNew());
    Fill(R"({"player": {"nj_ts": 5001}})");
    EXPECT_TRUE(Offers().IsSomethingNew());
}

TEST_F(OffersTest, AClearedRootTakesTheOffersAwayAndLeavesTheSeenLists) {
    Fill(R"({"offers": {"1": {"typ": "DailyFree"}, "2": {"typ": "Flash", "pid": "pack", "exp": 1100}},
             "static_shops": [{"id": 3}]})");
    Offers().MarkAsSeenAll();
    // The pointer keeps the offer readable after the root has dropped it.
    const auto held = Offers().GetOffer(2);

    _updates = 0;
    ClearRoot();
    EXPECT_FALSE(Offers().GetOffer(2));
    EXPECT_THAT(Offers().GemOffers.GetFreeOffers(), IsEmpty());
    EXPECT_THAT(Offers().EnergyOffers.Get(), IsEmpty());
    EXPECT_EQ(held->StoreProductId(), "pack");

    EXPECT_FALSE(Offers().IsSomethingNew());
    // Marking with nothing listed must not empty the stored list: a deletion makes a seen offer
    // forgotten, a cleared root does not.
    Offers().MarkAsSeenAll();
    EXPECT_THAT(LocalData().SeenFlashOffers.Get(), ElementsAre(2));
    // 1100 was the end of offer 2, which must not be announced once the offer is gone.
    PassTo(1100);
    EXPECT_EQ(_updates, 0);
}

TEST_F(OffersTest, AnOfferTellsItsRewardsAndPicturesAndReportsAClick) {
    LogIn();
    Fill(R"({"static_shops": [{"id": 3}], "offers": {"1": {"typ": "Gem", "as": 7, "am": 8, "ab": 9,
             "rw": {"gems": 5, "en": 20, "skin": 40, "c1": 2, "skin2": -1, "c2": 9, "skin3": 42, "c3": 3, "skin4": 41}}}})");
    const auto offer = Offers().GetOffer(1);
    // Energy and gems lead, whatever the document's order. skin2 is -1 and is skipped together
    // with its count; skin4 has no c4 and so gets 0.
    EXPECT_EQ(DescribeItems(offer->GetRewards()), "energy 20, gems 5, skin 40 x2, skin 42 x3, skin 41 x0");
    EXPECT_THAT((std::array{offer->GetShopImage(0), offer->GetShopImage(1), offer->GetShopImage(2)}),
                ElementsAre(7, 9, 8));
    EXPECT_TRUE(offer->IsFree());

    const Logic::Offer blank(nullptr);
    EXPECT_FALSE(blank.IsFree() || blank.IsActive(0) || blank.CanBeBought() || blank.GetShopImage(1));
    EXPECT_THAT(blank.GetRewards(), IsEmpty());

    offer->SendBiOfferClickMessage();
    Offers().EnergyOffers.GetOffer(3)->SendBiOfferClickMessage();
    Settle();
    EXPECT_THAT(TakeRequests(), ElementsAre(R"(logged/player/biofferclick {"offer_id":1})",
                                            R"(logged/player/biofferclick {"offer_id":3,"type":"Shop"})"));
}

}  // namespace

}  // namespace Velmora
