/*
 * Writes sales events to the log instead of sending them. Receipt and signature appear only as
 * byte counts, which keeps their contents out of the log; the amount stays in hundredths, so 4.99
 * shows as 499.
 */
#include "services/platform/GameAnalyticsSdk.h"

#include "framework/core/Services.h"

#include <fmt/format.h>

namespace Tessane {

static void Tell(std::string_view text) { Services::Log("GAME_ANALYTICS_SDK").Info(text); }

void GameAnalyticsSdk::Initialize() { Tell("initialized"); }

void GameAnalyticsSdk::SendBusinessEvent(const BusinessEvent& event) {
    Tell(fmt::format("business event: {} {}, item: {}, type: {}, cart: {}, receipt: {} bytes, signature: {} bytes",
                     event.Amount, event.Currency, event.ItemId, event.ItemType, event.CartType, event.Receipt.size(),
                     event.Signature.size()));
}

}  // namespace Tessane
