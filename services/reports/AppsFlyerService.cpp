/*
 * Starts the attribution SDK from the game's settings and feeds it purchases. Create registers the
 * service with the analytics hub, whose Initialize and SendPurchaseEvent calls then arrive here.
 * Attribution data comes back through the listener into the two DeepLink objects, where it waits
 * until somebody reads it. SendAccountData runs apart from this and hands the attribution id to a
 * SendOnce job.
 */
#include "services/reports/AppsFlyerService.h"

#include "engine/content/Resources.h"
#include "framework/core/ServiceLocator.h"

namespace Tessane {

namespace {

struct AppsFlyerSettings {
    // Picks one of four ids by platform and build; whatever is not iOS gets an Android id.
    const std::string& AppId() const {
        if (DeviceInfo::Platform == Platform::IOS) return DeviceInfo::IsProdBuild ? ProdIOSAppID : DevIOSAppID;
        return DeviceInfo::IsProdBuild ? ProdAndroidAppID : DevAndroidAppID;
    }

    std::string Key = Field("Key");  // a secret
    std::string ProdAndroidAppID = Field("ProdAndroidAppID"), DevAndroidAppID = Field("DevAndroidAppID");
    std::string ProdIOSAppID = Field("ProdIOSAppID"), DevIOSAppID = Field("DevIOSAppID");
    // For whoever packs the game for iOS.
    bool UseIosMethodSwizzling = Field("UseIosMethodSwizzling", true);
    std::string AdvertisingAttributionReportEndpoint =
        Field("AdvertisingAttributionReportEndpoint", "https://attribution.example/report");
};

constexpr const char* SettingsPath = "Tessane/AppsFlyerSettings";
const RegisteredSettings<AppsFlyerSettings> registered{SettingsPath};

constexpr double RetrySeconds = 2;

}  // namespace

void DeepLink::SetData(const std::string& data) {
    _data = data;
    // Raised even if the new text equals the old one, so HasChanged means "told again since the
    // last reading".
    _hasChanged = true;
}

const std::string& DeepLink::DeepLinkData() {
    // Only the mark is cleared. The text stays and can be read again.
    _hasChanged = false;
    return _data;
}

void AppsFlyerService::Create() {
    auto service = std::make_unique<AppsFlyerService>();
    // The hub gets a reference while this function still owns the service; ownership moves on
    // afterwards. If the hub is already initialized, Initialize runs inside this call.
    if (const auto hub = Services::Core()->TryGetService<Analytics>()) hub->RegisterService(service.get());
    Services::Core()->KeepService(std::move(service));
}

void AppsFlyerService::Initialize() {
    if (_listener) return;
    // The listener is in place before the SDK starts, so notices raised during the start are
    // heard. It also marks the first call: after a settings error below, another call returns at
    // once.
    _listener.emplace(
        Sdk, AppsFlyerListener::Receivers{Late([this](const std::string& data) { DeferredDeepLink.SetData(data); }),
                                          Late([this](const std::string& data) { DirectDeepLink.SetData(data); })});

    const auto settings = Resources::Current().LoadSettings<AppsFlyerSettings>(SettingsPath);
    if (!settings) return Services::Log().Error("missing AppsFlyer settings");
    if (settings->AppId().empty()) return Services::Log().Error("AppsFlyer appId is missing");
    Sdk.Initialize(settings->Key, settings->AppId());
    Sdk.StartTracking();
}

void AppsFlyerService::SendPurchaseEvent(const AnalyticsPurchaseEvent& purchase) {
    Sdk.SendEvent("af_purchase",
                  {{"af_currency", purchase.Currency}, {"af_revenue", UnitsOf(purchase.Amount)}, {"af_quantity", "1"}});
}

void AppsFlyerService::SendAccountData(SendOnce::SendFunction send, std::function<bool()> mayBeSent) {
    // A second call is dropped together with its functions; the first job stays.
    if (_dataSender) return;
    _dataSender.emplace(SendOnce::Job{.MayBeSent = std::move(mayBeSent),
                                      .Text = [this] { return Sdk.AttributionId(); },
                                      .Send = std::move(send),
                                      .PauseSeconds = RetrySeconds});
}

}  // namespace Tessane
