/*
 * Declares the link between the attribution SDK's events and the callbacks of whoever owns the
 * listener, which are fixed at construction.
 */
#pragma once
#include "framework/core/Services.h"
#include "services/platform/AttributionSdk.h"

namespace Tessane {

// Logs the attribution service's notices, and passes on those that hold data.
class AppsFlyerListener final : public Owner {
public:
    // Where the data goes. The braces after DeepLink let an owner name only the first two, as
    // AppsFlyerService does.
    struct Receivers {
        Callback<const std::string&> ConversionData, AppOpenAttribution;
        Callback<const AttributionSdk::Values&> DeepLink{};
    };
    AppsFlyerListener(AttributionSdk& sdk, Receivers receivers);

private:
    void OnConversionDataSuccess(const std::string& data);
    void OnConversionDataFail(const std::string& error);
    void OnAppOpenAttribution(const std::string& data);
    void OnAppOpenAttributionFailure(const std::string& error);
    void OnDeepLinkReceived(const AttributionSdk::DeepLinkNotice& notice);

    const LoggerWrapper _logger = Services::Log("AppsFlyer_LISTENER");
    const Receivers _receivers;
};

}  // namespace Tessane
