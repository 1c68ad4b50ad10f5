#pragma once
#include "engine/scene/Component.h"
#include "framework/errors/AnrDetector.h"
#include "framework/errors/ErrorLoggerSettings.h"
#include "framework/errors/ErrorSender.h"
#include "framework/errors/IErrorLogger.h"

namespace Velmora {

// Starts the error reports of every build: the logger with its upload and the freeze detector, or the SDK.
class ErrorLoggerInitializer : public Component {
public:
    bool SendErrors() const { return _sender ? _sender->SendErrors : _sendErrorsOfSdk; }
    void SetSendErrors(bool sendErrors);

private:
    void OnStart() override;
    void OnUpdate() override;
    void OnDestroy() override;

    void StartOwnLogger(ServiceLocator& core);
    void StartSdk(ServiceLocator& core);
    void SendError(ErrorInfo info, Callback<bool> onFinish);

    std::shared_ptr<const ErrorLoggerSettings> _settings = Field("_settings");

    std::shared_ptr<IErrorLogger> _errorLogger;  // other threads hold it while they use it
    std::optional<ErrorSender> _sender;
    std::optional<AnrDetector> _anrDetector;
    bool _sendErrorsOfSdk = false;  // has no effect
};

}  // namespace Velmora
