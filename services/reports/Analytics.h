#pragma once
#include "framework/core/Services.h"
#include "services/reports/AnalyticsPurchaseEvent.h"

#include <vector>

namespace Tessane {

// An outside service that wants to hear of purchases.
class IAnalyticsService : public Owner {
public:
    virtual void Initialize() = 0;
    virtual void SendPurchaseEvent(const AnalyticsPurchaseEvent& event) = 0;
};

// The service that passes each call on to all registered IAnalyticsServices, in the order of their registration.
class Analytics final : public IAnalyticsService {
public:
    static void Create();  // registers one for the rest of the run

    void RegisterService(Ref<IAnalyticsService> service);  // a late one is initialised at once
    void Initialize() override;
    void SendPurchaseEvent(const AnalyticsPurchaseEvent& event) override;  // also before Initialize

private:
    const LoggerWrapper _logger = Services::Log("ANALYTICS");
    std::vector<Ref<IAnalyticsService>> _registeredServices;
    bool _initialized = false;
};

}  // namespace Tessane
