#include "tests/support/game/GameTest.h"

#include "framework/ui/ITutorialState.h"

namespace Velmora {
namespace {

using namespace testing;

TEST_F(GameTest, TheReportsForTheStatistics) {
    LogIn();
    AnalyticsActions& analytics = Gameplay().AnalyticsActions;
    analytics.SendBiPopupClickMessage(7, "ShopPanel", "close");
    EXPECT_EQ(Gameplay().RequestsInProgressCount(), 1);
    for (const int id : {0, -1, 5}) analytics.SendBiOfferClickMessage(id, true);
    analytics.SendBiGuildJoinFailMessage(10, true, false, "full");
    analytics.SendBiGuildJoinFailMessage(10, false, true, "level", 3);
    Settle();

    EXPECT_EQ(Gameplay().RequestsInProgressCount(), 0);
    EXPECT_THAT(TakeRequests(), ElementsAre(HasSubstr("ShopPanel"), HasSubstr(":5"), HasSubstr("\"apply_search\""),
                                            HasSubstr("\"tutorial\"")));
}

}  // namespace
}  // namespace Velmora
