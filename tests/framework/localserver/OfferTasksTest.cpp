// Offers in the local world: limits, ends, and what they give.
#include "localserver/world/PlayedWorld.h"
#include "tests/framework/localserver/WorldTest.h"

namespace Server {
namespace {

struct OfferTasksTest : WorldTest {
    bool IsRefused(std::string_view task, const Document& request) { return Ask(task, request).contains("ysmg"); }
};

TEST_F(OfferTasksTest, WhatIsSoldOutEndedOrUnpaidIsRefused) {
    Ask("logged/player/init", {});
    const Document daily{{"offer_id", 922}}, flash{{"product_id", "pack_flash"}}, rider{{"product_id", "pack_rider"}};
    EXPECT_TRUE(IsRefused("logged/offer/freeverify", {{"offer_id", 901}}));
    EXPECT_FALSE(IsRefused("logged/offer/freeverify", daily));
    EXPECT_TRUE(IsRefused("logged/offer/freeverify", daily));

    Me.Wire["gems"] = 19;
    EXPECT_TRUE(IsRefused("logged/player/shopbuy", {{"shop_id", 1}}));

    EXPECT_FALSE(IsRefused("logged/offer/addpending", flash));
    DocumentAt(DocumentAt(Me.Own["offers"], "925"), "rw")["pass"] = 1;
    EXPECT_GT(At(Ask("logged/player/console", {{"param", "buyoffer 925"}}), "/player/spass/ex"), Now);
    EXPECT_TRUE(IsRefused("logged/offer/addpending", flash));

    EXPECT_FALSE(IsRefused("logged/offer/addpending", rider));
    Now += Day;
    Game.Advance(Now);
    EXPECT_TRUE(IsRefused("logged/offer/addpending", rider));
    EXPECT_FALSE(IsRefused("logged/offer/freeverify", daily));
}

struct OfferTurnsTest : WorldTest {
    OfferTurnsTest() : WorldTest(PlayedWorld("velmora")) {}

    // Those that run for a time and have not ended; "!" asks for a popup.
    std::string LogIn() {
        std::string running;
        const Document login = Ask("logged/player/init");
        for (const auto& [key, entry] : DocumentIn(login, "offers")) {
            const Document& offer = entry.as_object();
            if (NumberIn(offer, "exp") <= Now) continue;
            running += std::string(key) + (offer.contains("prm") || offer.contains("i5") ? "!" : "") + " ";
        }
        return running;
    }
};

TEST_F(OfferTurnsTest, FromTheSecondDayOnOneComesEachDayAndIsAnnouncedOnce) {
    EXPECT_EQ(LogIn(), "");
    Now = (Now / Day + 1) * Day;
    EXPECT_EQ(LogIn(), "925! ");
    EXPECT_EQ(LogIn(), "925 ");
    Now += 3 * Hour;
    EXPECT_EQ(LogIn(), "") << "it has ended, and today there is no other";
    Now += Day;
    EXPECT_EQ(LogIn(), "923! ");
    Now += 4 * Day;
    EXPECT_EQ(LogIn(), "925! ");
}

}  // namespace
}  // namespace Server
