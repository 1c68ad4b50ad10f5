/*
 * Runs the analytics hub with two back ends, and then the attribution service alone, against SDKs
 * that write what they are told into the log. The tests judge the services by those lines. TakeLog
 * empties the log, so each purchase is checked against its own lines only.
 */
#include "services/reports/AppsFlyerService.h"
#include "services/reports/GameAnalyticsService.h"
#include "tests/support/framework/FrameworkTest.h"

namespace Tessane {
namespace {

using namespace testing;
using ReportsTest = FrameworkTest;

TEST_F(ReportsTest, EachBackEndStartsOnceAndGetsAmountsInItsOwnUnit) {
    Analytics::Create();
    Analytics& hub = *Core().GetService<Analytics>();
    AppsFlyerService::Create();
    hub.Initialize();
    GameAnalyticsService::Create();
    // The second call meets one back end that has started and one created since. It warns once
    // about the former and starts only the latter.
    hub.Initialize();
    EXPECT_THAT(Problems(), ElementsAre("[ANALYTICS] already initialized, skipping"));
    EXPECT_THAT(TakeLog(), AllOf(Contains("[ATTRIBUTION_SDK] tracking").Times(1),
                                 Contains("[GAME_ANALYTICS_SDK] initialized").Times(1)));

    // Amounts are in millionths: 4'990'000 is 4.99, or 499 hundredths. 9'999 is less than one
    // hundredth and is cut to 0. The last amount would be 3'000'000'000 hundredths, more than a
    // signed 32-bit number holds, and an empty string says that no business event is expected.
    const struct {
        std::int64_t Amount;
        std::string Revenue, Hundredths;
    } cases[] = {{4'990'000, "4.99", "499"},
                 {9'999, "0.009999", "0"},
                 {119'000'000'000, "119000", "11900000"},
                 {30'000'000'000'000, "30000000", ""}};
    for (const auto& c : cases) {
        hub.SendPurchaseEvent({.Amount = c.Amount, .Currency = "EUR", .ItemId = "gems", .Receipt = "proof"});
        const auto log = TakeLog();
        EXPECT_THAT(log, Contains(R"([ATTRIBUTION_SDK] event af_purchase {"af_currency":"EUR","af_quantity":"1",)"
                                  R"("af_revenue":")" +
                                  c.Revenue + "\"}"));
        // The flag serves as a count of 1 or 0. With an empty expectation the text searched for is
        // the bare prefix, so a business event with any amount would fail the row.
        EXPECT_THAT(log, Contains(HasSubstr("business event: " + c.Hundredths)).Times(!c.Hundredths.empty()));
        // The log may tell the length of a receipt, 5 bytes for "proof", but not its content.
        EXPECT_THAT(log,
                    AllOf(Contains(EndsWith("ItemId: gems, Receipt: 5 bytes")), Not(Contains(HasSubstr("proof")))));
    }
}

TEST_F(ReportsTest, AttributionKeepsWhatItIsToldUntilItIsRead) {
    AppsFlyerService attribution;
    attribution.Initialize();
    attribution.Sdk.ConversionDataSuccess("by a poster");
    // An empty answer must not wipe out the link that came before it.
    attribution.Sdk.ConversionDataSuccess("");
    attribution.Sdk.AppOpenAttributionFailure("no luck");
    EXPECT_FALSE(attribution.DirectDeepLink.HasChanged());
    // The order matters here: reading DeepLinkData is what sets HasChanged back to false.
    EXPECT_TRUE(attribution.DeferredDeepLink.HasChanged());
    EXPECT_EQ(attribution.DeferredDeepLink.DeepLinkData(), "by a poster");
    EXPECT_FALSE(attribution.DeferredDeepLink.HasChanged());
}

}  // namespace
}  // namespace Tessane
