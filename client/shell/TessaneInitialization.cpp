#include "client/shell/TessaneInitialization.h"

#include "engine/content/Registered.h"
#include "engine/platform/Application.h"
#include "game/runtime/GameVersion.h"

namespace Velmora {

static const Registered<TessaneInitialization> registered;

std::string TessaneInitialization::GameVersion() const { return Velmora::GameVersion::VersionString(); }

void TessaneInitialization::OnStart() { Application::Current().TargetFrameRate = 60; }

}  // namespace Velmora
