/*
 * Passes purchases from the analytics hub to the game analytics SDK, with the amount in
 * hundredths; without a hub no service is created.
 */
#include "services/reports/GameAnalyticsService.h"

#include "framework/core/ServiceLocator.h"

#include <utility>

namespace Tessane {

void GameAnalyticsService::Create() {
    const auto hub = Services::Core()->TryGetService<Analytics>();
    if (!hub) return;
    auto service = std::make_unique<GameAnalyticsService>();
    hub->RegisterService(service.get());
    Services::Core()->KeepService(std::move(service));
}

void GameAnalyticsService::SendPurchaseEvent(const AnalyticsPurchaseEvent& event) {
    // From millionths to hundredths: 4,990,000 / 10,000 = 499. Anything below a hundredth is cut
    // off.
    const std::int64_t hundredths = event.Amount / 10'000;
    // The event takes 32 bits, at most 2,147,483,647 hundredths; a purchase beyond that is not
    // sent.
    if (!std::in_range<std::int32_t>(hundredths)) return;
    _sdk.SendBusinessEvent({event.Currency, static_cast<std::int32_t>(hundredths), event.ItemType, event.ItemId,
                            event.CartType, event.Receipt, event.Signature});
}

}  // namespace Tessane
