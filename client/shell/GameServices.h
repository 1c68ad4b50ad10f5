// How screens, widgets and tutorials reach the game:
//
//     GameServices::Game()->GuildActions.Join(GameServices::Data()->Player.GuildId.Value);
//
// Each answer reads as missing before the start-up and without the service. `->` on a missing one ends the running
// callback with a logged exception, so test it only where there is something else to do. To use an answer, include its
// class. To hear of events, there is Listen. Main thread only.
#pragma once
#include "framework/core/ServiceLocator.h"

namespace Tessane {
class ILocalization;
class RoutineRunner;
}  // namespace Tessane

namespace Velmora {

namespace Bridge {
class Root;
}
class Gameplay;
class LocalDataManager;
class TutorialManager;

enum class GameCodeName { Velmora, Kestrow };
GameCodeName GameCodeNameOf(std::string_view productName);

namespace GameServices {

template <class T>  // a missing one is an Error in the log
ServiceHandle<T> GetService() {
    return Services::Initialized() ? Services::Core()->GetService<T>() : ServiceHandle<T>();
}
template <class T>
ServiceHandle<T> TryGetService() {
    return Services::Initialized() ? Services::Core()->TryGetService<T>() : ServiceHandle<T>();
}
template <class Key = void, class Service>  // AddService(this), or AddService<IAudioManager>(this)
void AddService(Service* service) {
    if (Services::Initialized()) Services::Core()->AddService<Key>(service);
}
template <class T>
void RemoveService() {
    if (Services::Initialized()) Services::Core()->RemoveService<T>();
}
template <class T>
void RemoveService(const T* service) {
    if (Services::Initialized()) Services::Core()->RemoveService<T>(service);
}

template <class Event>  // on the events hub
void Rise(Event event) {
    if (Services::Initialized()) Services::Core()->EventsHub.Rise(std::move(event));
}

ServiceHandle<Bridge::Root> Data();
ServiceHandle<Gameplay> Game();
ServiceHandle<LocalDataManager> LocalData();
ServiceHandle<ILocalization> Localization();
ServiceHandle<RoutineRunner> CoroutineRunner();
template <class T = Velmora::TutorialManager>
ServiceHandle<T> TutorialManager() {
    return GetService<T>();
}

GameCodeName GameName();
// Unix seconds on the server's clock; on the device's until the server has told the time.
std::int64_t GetCurrentTimestamp();

}  // namespace GameServices
}  // namespace Velmora
