#include "devtools/errors/ErrorLoggerInitializer.h"

#include "client/shell/GameServices.h"
#include "devtools/errors/SentryErrorLogger.h"
#include "engine/content/Registered.h"
#include "framework/core/log/EngineLogsConnector.h"
#include "framework/errors/ErrorLogger.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"

namespace Velmora {

static const Registered<ErrorLoggerInitializer> registered;

namespace {

std::string GetPlayerId() {
    const auto localData = GameServices::TryGetService<LocalDataManager>();
    return localData ? std::to_string(localData->PlayerId.Get()) : "";
}

std::string GetPlayerToken() {
    const auto localData = GameServices::TryGetService<LocalDataManager>();
    return localData ? localData->Token.Get() : "";
}

std::string GetBackendUri() {
    const auto game = GameServices::TryGetService<Gameplay>();
    return (game ? game->ServerActions.GetServerUrl().value_or("") : "") + "unity/logerror/";
}

}  // namespace

void ErrorLoggerInitializer::OnStart() {
    if (!Services::Initialized()) return;
    ServiceLocator& core = *Services::Core();
    if (!_settings) return core.Logger.Error("there are no settings for the error logger", {}, this);

    _settings->UseSentry ? StartSdk(core) : StartOwnLogger(core);
    _errorLogger->SetUserId(GetPlayerId());
    core.AddService(_errorLogger.get());
    core.Logger.LogAdded.Subscribe(_errorLogger, &IErrorLogger::OnLogAdded);
    if (const auto connector = core.TryGetService<EngineLogsConnector>())
        connector->SetErrorsToHideCallStack(_settings->ErrorsToHideCallStack);
}

void ErrorLoggerInitializer::StartOwnLogger(ServiceLocator& core) {
    const auto logger = std::make_shared<ErrorLogger>(core, *_settings);
    _errorLogger = logger;
    _sender.emplace(core.FileStorage, _settings->SendErrorIntervalSeconds,
                    Bind(this, &ErrorLoggerInitializer::SendError));
    if (_settings->UseAnrDetector) core.AddTicker(&_anrDetector.emplace(core, _settings->AnrDetectedTimeMS, logger));
}

void ErrorLoggerInitializer::StartSdk(ServiceLocator& core) {
    const auto logger = std::make_shared<SentryErrorLogger>(core, *_settings);
    _errorLogger = logger;
    logger->SetServerName(GetBackendUri());
    Listen<ServerChangedEventData>([&sdkLogger = *logger] { sdkLogger.SetServerName(GetBackendUri()); });
}

// No event tells of every change of the stored id.
void ErrorLoggerInitializer::OnUpdate() {
    if (_errorLogger) _errorLogger->SetUserId(GetPlayerId());
}

void ErrorLoggerInitializer::OnDestroy() {
    if (!_errorLogger || !Services::Initialized()) return;
    Services::Core()->RemoveService(_errorLogger.get());  // so no reference is left if another thread ends it
    if (_anrDetector) Services::Core()->RemoveTicker(&*_anrDetector);
    _anrDetector.reset();
    _sender.reset();
    _errorLogger.reset();
}

void ErrorLoggerInitializer::SetSendErrors(bool sendErrors) {
    if (_sender)
        _sender->SendErrors = sendErrors;
    else if (_errorLogger)
        _sendErrorsOfSdk = sendErrors;
}

void ErrorLoggerInitializer::SendError(ErrorInfo info, Callback<bool> onFinish) {
    if (info.UserToken.empty()) info.UserToken = GetPlayerToken();
    _sender->RestClientSend(GetBackendUri(), info, std::move(onFinish));
}

}  // namespace Velmora
