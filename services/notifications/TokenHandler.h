#pragma once
#include "framework/core/Services.h"
#include "services/startup/SendOnce.h"

namespace Tessane {
class EngineAndroidNotificationManager;
}

namespace Velmora {

// The service that brings the push token to our server: once in a run, when there is a token and a player.
class TokenHandler final : public Owner {
public:
    explicit TokenHandler(const EngineAndroidNotificationManager& backEnd);  // which must outlive it

    void AskForToken();  // local notifications wait for this too
    void RenewToken();   // asks again, if it has asked before
    std::string GetDeviceNotificationToken() const;
    void ResendNotificationToken() { _delivery.StartOver(); }
    void SetEmptyToken(Callback<bool> onFinished);  // the server pushes no more

private:
    const LoggerWrapper _logger = Services::Log("NOTIFICATIONS");
    const EngineAndroidNotificationManager& _backEnd;
    SendOnce _delivery;
};

}  // namespace Velmora
