#pragma once
#include "services/platform/GameAnalyticsSdk.h"
#include "services/reports/Analytics.h"

namespace Tessane {

// Brings purchases to the game analytics service.
class GameAnalyticsService final : public IAnalyticsService {
public:
    static void Create();  // for the rest of the run, if there is an analytics hub to register with

    void Initialize() override { _sdk.Initialize(); }
    void SendPurchaseEvent(const AnalyticsPurchaseEvent& event) override;

private:
    GameAnalyticsSdk _sdk;
};

}  // namespace Tessane
