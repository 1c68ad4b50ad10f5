/*
 * Connects the push token, the player and the server call through a SendOnce, which gets three
 * functions: may it be sent, what is the text, and how to send it. Asking for a token only sets a
 * flag in the local data, the same one that RenewToken checks. SetEmptyToken goes to the server
 * call directly, past the SendOnce.
 */
#include "services/notifications/TokenHandler.h"

#include "framework/core/ServiceLocator.h"
#include "game/model/DataProvider.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"
#include "services/notifications/EngineAndroidNotificationManager.h"

namespace Velmora {

namespace {

ServiceHandle<LocalDataManager> LocalData() { return Services::Core()->TryGetService<LocalDataManager>(); }

bool CanSendToken() {
    const auto provider = Services::Core()->TryGetService<DataProvider>();
    // A player without an id counts as -1 and so fails the test, while id 0 passes. The services
    // are tested before use because each may be absent.
    return provider && provider->Data->Player.Id.ValueOr(-1) >= 0 && LocalData() && !LocalData()->Token.Get().empty();
}

void SendNotificationToken(const std::string& token, Callback<bool> onFinish) {
    // Without a Gameplay service nothing is sent, and onFinish is not called.
    if (const auto game = Services::Core()->TryGetService<Gameplay>())
        game->GameActions.SendPushNotificationToken(token, onFinish);
}

}  // namespace

TokenHandler::TokenHandler(const EngineAndroidNotificationManager& backEnd)
    : _backEnd(backEnd),
      _delivery({.MayBeSent = CanSendToken,
                 .Text = [this] { return GetDeviceNotificationToken(); },
                 .Send =
                     [this](const std::string& token, Callback<bool> onFinish) {
                         _logger.Info("sending device notification token");
                         SendNotificationToken(token, std::move(onFinish));
                     }}) {}

void TokenHandler::AskForToken() {
    _logger.Info("Asking for push notification token");
    if (LocalData()) LocalData()->AskedForNotifications.Set(true);
}

void TokenHandler::RenewToken() {
    if (LocalData() && LocalData()->AskedForNotifications.Get()) AskForToken();
}

std::string TokenHandler::GetDeviceNotificationToken() const { return _backEnd.DeviceNotificationToken(); }

void TokenHandler::SetEmptyToken(Callback<bool> onFinished) { SendNotificationToken("", std::move(onFinished)); }

}  // namespace Velmora
