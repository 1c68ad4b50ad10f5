#pragma once
#include "services/platform/AttributionSdk.h"
#include "services/reports/Analytics.h"
#include "services/reports/AppsFlyerListener.h"
#include "services/startup/SendOnce.h"

#include <optional>

namespace Tessane {

// What the attribution service has last told about one way into the game.
class DeepLink {
public:
    explicit DeepLink(std::string networkTag) : NetworkTag(std::move(networkTag)) {}

    void SetData(const std::string& data);
    const std::string& DeepLinkData();  // reading it clears HasChanged
    bool HasChanged() const { return _hasChanged; }

    const std::string NetworkTag;

private:
    std::string _data;
    bool _hasChanged = false;
};

// The service that starts attribution, reports purchases to it, and brings the device's attribution id to our server.
class AppsFlyerService final : public IAnalyticsService {
public:
    static void Create();  // registers one for the rest of the run, also with the analytics hub if there is one

    void Initialize() override;  // only the first call counts
    void SendPurchaseEvent(const AnalyticsPurchaseEvent& purchase) override;

    // Only the first call counts. The id is sent once in a run, and again every two seconds until that succeeds.
    void SendAccountData(SendOnce::SendFunction send, std::function<bool()> mayBeSent);

    AttributionSdk Sdk;
    DeepLink DeferredDeepLink{"af_deferred_deep_link"};  // from the installation
    DeepLink DirectDeepLink{"af_direct_deep_link"};      // from this opening

private:
    std::optional<AppsFlyerListener> _listener;
    std::optional<SendOnce> _dataSender;
};

}  // namespace Tessane
