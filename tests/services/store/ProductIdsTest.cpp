/*
 * Checks how a product's id is joined to that of the application, for offers and for definitions.
 */
#include "services/store/ProductIds.h"

#include <gtest/gtest.h>

namespace Velmora {
namespace {

TEST(ProductIdsTest, TheApplicationsIdStandsInFrontOnce) {
    // With false the suffix joins the application's id: "x.y.game" and "dev" give "x.y.gamedev".
    // ForPlatform does not repeat an id that already stands in front, while OfDefinition adds it
    // again. Only OfDefinition strips the outer dots of ".x.game.".
    const struct {
        ProductIds Ids;
        const char *Given, *OfOffer, *OfDefinition;
    } cases[] = {
        {{"x.y.game", "dev", true}, "gems", "x.y.game.gems", "x.y.game.gems"},
        {{"x.y.game", "dev", false}, "gems", "x.y.gamedev.gems", "x.y.gamedev.gems"},
        {{"x.y.game", "dev", true}, "x.y.game.gems", "x.y.game.gems", "x.y.game.x.y.game.gems"},
        {{"x.y.game", "dev", false}, "x.y.game.gems", "x.y.gamedev.gems", "x.y.gamedev.x.y.gamedev.gems"},
        {{"x.y.game", "dev", false}, "x.y.gamedev.gems", "x.y.gamedev.gems", "x.y.gamedev.x.y.gamedev.gems"},
        {{".x.game.", "dev", true}, "gems", ".x.game..gems", "x.game.gems"},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(c.Ids.ForPlatform(c.Given), c.OfOffer);
        EXPECT_EQ(c.Ids.OfDefinition(c.Given), c.OfDefinition);
    }
}

}  // namespace
}  // namespace Velmora
