#include "game/runtime/actions/Actions.h"

#include "framework/core/ServiceLocator.h"
#include "game/runtime/Game.h"

namespace Velmora {

void Actions::Initialize(const ILogger& logger) { _logger = logger.GetWrapper("ACTIONS"); }

void Actions::Send(NetworkMessage message, Callback<bool> answered, Blocking blocking) {
    _game.NetworkClient.SendMessage(std::move(message), std::move(answered), blocking == Blocking::Yes);
}

Callback<bool> Actions::OnSuccess(Callback<> onSuccess, Callback<> onError) {
    return Late([onSuccess, onError](bool success) { (success ? onSuccess : onError)(); });
}

void Actions::Announce(std::type_index type, const void* member) const {
    Events().Rise(AnyEvent(type, std::shared_ptr<const void>(_game.DataProvider.Data, member)));
}

Bridge::Root& Actions::Data() const { return *_game.DataProvider.Data; }

LocalDataManager& Actions::LocalData() const { return *_game.LocalData; }

EventsHub& Actions::Events() const { return Services::Core()->EventsHub; }

}  // namespace Velmora
