/*
 * Fans initialization and purchases out to the registered services, whichever of registration and
 * Initialize comes first.
 */
#include "services/reports/Analytics.h"

#include "engine/base/Names.h"
#include "framework/core/ServiceLocator.h"

namespace Tessane {

void Analytics::Create() { Services::Core()->KeepService(std::make_unique<Analytics>()); }

void Analytics::RegisterService(Ref<IAnalyticsService> service) {
    const IAnalyticsService* backEnd = service.Get();
    _logger.Info("registering service: " + (backEnd ? ShortNameOf(typeid(*backEnd)) : ""));
    if (!backEnd) return;
    _registeredServices.push_back(service);
    // Services registered before Initialize wait for its loop; a later one has missed that loop
    // and starts here.
    if (_initialized) service->Initialize();
}

void Analytics::Initialize() {
    // exchange raises the flag and returns its former value, so only the first call gets past this
    // line.
    if (std::exchange(_initialized, true)) return _logger.Warning("already initialized, skipping");
    for (const auto& service : _registeredServices)
        if (service) service->Initialize();
}

void Analytics::SendPurchaseEvent(const AnalyticsPurchaseEvent& event) {
    _logger.Info("purchase event: " + event.ToString());
    for (const auto& service : _registeredServices)
        if (service) service->SendPurchaseEvent(event);
}

}  // namespace Tessane
