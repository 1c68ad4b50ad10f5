#include "client/shell/TessaneInitialization.h"

#include "engine/content/Registered.h"
#include "engine/platform/Application.h"
#include "framework/core/Services.h"
#include "game/runtime/GameVersion.h"

namespace Velmora {

static const Registered<TessaneInitialization> registered;

std::string TessaneInitialization::GameVersion() const { return Velmora::GameVersion::VersionString(); }

void TessaneInitialization::Initialize() {
    TessaneInitializer::Initialize();
    _game.emplace();
    _storage.emplace(*Services::Core(), "VL", "local_data/storage.dat");
    _game->Initialize(*_storage);
}

void TessaneInitialization::OnStart() { Application::Current().TargetFrameRate = 60; }

}  // namespace Velmora
