/*
 * Starts the game's services on top of the framework, which the base class sets up first.
 * Localization and storage exist before the steps that take them, and the settings become a
 * service only if the scene gives them.
 */
#include "client/shell/TessaneInitialization.h"

#include "client/shell/GameServices.h"
#include "client/shell/start/IpStackLocale.h"
#include "engine/content/Registered.h"
#include "engine/platform/Application.h"
#include "framework/core/routines/RoutineRunner.h"
#include "game/runtime/GameVersion.h"

namespace Velmora {

static const Registered<TessaneInitialization> registered;

std::string TessaneInitialization::GameVersion() const { return Velmora::GameVersion::VersionString(); }

void TessaneInitialization::Initialize() {
    TessaneInitializer::Initialize();
    ServiceLocator& locator = *Services::Core();

    _game.emplace();
    locator.AddService<ILocalization>(&_localization.emplace());
    // Production builds are never verbose. Elsewhere the stored preference must be 1; if it isn't
    // set, the editor logs verbosely and devices don't.
    locator.Logger.IsVerboseMode =
        !DeviceInfo::IsProdBuild && Preferences::Current().GetInt("vl_log_verbose", DeviceInfo::RunsInEditor) == 1;
    _game->Initialize(_storage.emplace(locator, "VL", "local_data/storage.dat"));
    // The service is a copy of the settings, held by this component.
    if (_gameSettings) locator.AddService<GameSettings>(&_settingsService.emplace(*_gameSettings));
    _localization->Initialize(locator.Logger);

    GameServices::CoroutineRunner()->Run(_gamePerformanceManager.Initialize());
    locator.AddService(&_gamePerformanceManager);
    locator.DeviceInfo.SetLocaleProvider(std::make_shared<IpStackLocale>());
}

void TessaneInitialization::OnStart() { Application::Current().TargetFrameRate = 60; }

}  // namespace Velmora
