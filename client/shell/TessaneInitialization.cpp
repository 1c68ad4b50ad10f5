#include "client/shell/TessaneInitialization.h"

#include "engine/content/Registered.h"
#include "engine/platform/Application.h"
#include "framework/core/ServiceLocator.h"
#include "game/runtime/GameVersion.h"

namespace Velmora {

static const Registered<TessaneInitialization> registered;

std::string TessaneInitialization::GameVersion() const { return Velmora::GameVersion::VersionString(); }

void TessaneInitialization::Initialize() {
    TessaneInitializer::Initialize();
    ServiceLocator& core = *Services::Core();
    _storage.emplace(core, "VL", "local_data/storage.dat");

    const Callback<> greet = Late([this] { _networkClient->SendMessage(UnLoggedMessage("nop")); });
    const Callback<> restart = Late([this, greet] { _networkClient->RecreateClient("game restart", greet); });
    Listen(core.ApplicationController.PauseEvent, [restart](bool paused) {
        if (!paused) restart();
    });
    _networkClient.emplace(ConnectionSettings::Get(), restart);
    _networkClient->Initialize(core.Logger, {.Data = std::make_shared<Model::Root>(), .Restart = restart});
    greet();  // waits for the first connection
}

void TessaneInitialization::OnStart() { Application::Current().TargetFrameRate = 60; }

}  // namespace Velmora
