/*
 * Looks up the game's services in the framework's locator for the rest of the client. The model
 * isn't a service itself: Data reaches it through the DataProvider, and so does the clock.
 */
#include "client/shell/GameServices.h"

#include "engine/platform/Application.h"
#include "framework/core/routines/RoutineRunner.h"
#include "game/model/DataProvider.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"

namespace Velmora {

// Only these two exact names mean Kestrow; every other name gives Velmora.
GameCodeName GameCodeNameOf(std::string_view productName) {
    return productName == "Kestrow" || productName == "Kestrow DEV" ? GameCodeName::Kestrow : GameCodeName::Velmora;
}

namespace GameServices {

ServiceHandle<Bridge::Root> Data() {
    const auto provider = GetService<DataProvider>();
    if (!provider) return {};
    return {provider->Data.get(), provider.Get()};
}

ServiceHandle<Gameplay> Game() { return GetService<Gameplay>(); }
ServiceHandle<LocalDataManager> LocalData() { return GetService<LocalDataManager>(); }
ServiceHandle<ILocalization> Localization() { return GetService<ILocalization>(); }
ServiceHandle<RoutineRunner> CoroutineRunner() { return GetService<RoutineRunner>(); }

GameCodeName GameName() { return GameCodeNameOf(Application::Current().ProductName()); }

std::int64_t GetCurrentTimestamp() {
    // TryGetService, since a missing provider is expected here and has the device's clock as its
    // answer, so it needs no Error in the log.
    const auto provider = TryGetService<DataProvider>();
    return provider ? provider->Data->ServerTimestamp.GetCurrentTimestamp()
                    : Model::ServerTimestamp::GetLocalTimestamp();
}

}  // namespace GameServices
}  // namespace Velmora
