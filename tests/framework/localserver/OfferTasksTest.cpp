// Offers in the local world: limits, ends, and what they give.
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

}  // namespace
}  // namespace Server
