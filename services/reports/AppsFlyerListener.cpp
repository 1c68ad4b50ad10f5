/*
 * Connects five events of the attribution SDK to handlers that log each notice. Success notices
 * with text go on to the matching receiver, failures end in the log, and a deep link is passed on
 * only when its notice has both a status and a link.
 */
#include "services/reports/AppsFlyerListener.h"

namespace Tessane {

AppsFlyerListener::AppsFlyerListener(AttributionSdk& sdk, Receivers receivers) : _receivers(std::move(receivers)) {
    Listen(sdk.ConversionDataSuccess, &AppsFlyerListener::OnConversionDataSuccess);
    Listen(sdk.ConversionDataFail, &AppsFlyerListener::OnConversionDataFail);
    Listen(sdk.AppOpenAttribution, &AppsFlyerListener::OnAppOpenAttribution);
    Listen(sdk.AppOpenAttributionFailure, &AppsFlyerListener::OnAppOpenAttributionFailure);
    Listen(sdk.DeepLinkReceived, &AppsFlyerListener::OnDeepLinkReceived);
}

void AppsFlyerListener::OnConversionDataSuccess(const std::string& data) {
    _logger.Info("conversion data success\n" + data);
    // An empty text is logged but not passed on, so a receiver can rely on having something to
    // read.
    if (!data.empty()) _receivers.ConversionData(data);
}

void AppsFlyerListener::OnConversionDataFail(const std::string& error) {
    _logger.Info("onConversionDataFail error\n" + error);
}

void AppsFlyerListener::OnAppOpenAttribution(const std::string& data) {
    _logger.Info("app open attribute\n" + data);
    if (!data.empty()) _receivers.AppOpenAttribution(data);
}

void AppsFlyerListener::OnAppOpenAttributionFailure(const std::string& error) {
    _logger.Info("onAppOpenAttributionFailure error\n" + error);
}

void AppsFlyerListener::OnDeepLinkReceived(const AttributionSdk::DeepLinkNotice& notice) {
    _logger.Info("OnDeepLinkReceived: " + notice.Text);
    // Without a status the notice counts for nothing, even if it holds a link.
    if (notice.Status.empty()) return;
    _logger.Info("OnDeepLinkReceived status: " + notice.Status);
    // Link may be absent although a status came; it is tested before it is dereferenced.
    if (notice.Link) _receivers.DeepLink(*notice.Link);
}

}  // namespace Tessane
