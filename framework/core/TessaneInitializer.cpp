/*
 * Builds the framework when the component wakes and takes it down in the destructor. Initialize()
 * makes a Framework, then links the parts that exist before the locator: the storage and the
 * viewer get its logger, events hub and dispatcher afterwards. Two scene components follow, one to
 * run routines and one to tick the locator at each update. In the destructor, the result of
 * joining the locator decides whether the Framework is freed or left alive until the process ends.
 */
#include "framework/core/TessaneInitializer.h"

#include "engine/platform/Application.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/files/FileStorage.h"
#include "framework/core/log/EngineConsoleLogViewer.h"
#include "framework/core/log/EngineLogsConnector.h"
#include "framework/core/routines/RoutineRunner.h"

#include <cstdio>
#include <cstdlib>
#include <fmt/format.h>

namespace Tessane {

namespace {

constexpr int OldLogFilesToKeep = 4;

class TickBehaviour : public Component {
public:
    Ref<ServiceLocator> Locator;

private:
    void OnUpdate() override {
        if (Locator) Locator->Tick();
    }
};

template <class Real, class Interface>
Interface& StandInOr(std::shared_ptr<Interface>& standIn) {
    // Fills the empty slot itself, so the caller's shared pointer owns the new object and the
    // returned reference lasts as long as that slot keeps it.
    if (!standIn) standIn = std::make_shared<Real>();
    return *standIn;
}

std::string DeviceBlock(const DeviceInfo& device) {
    return fmt::format(
        "Device Info\nplatform: {}\nmodel: {}\ntype: Desktop\ngfx: {}\nos: {}\nname: {}\nid: {}\nlocale:\n{}\n",
        device.PlatformName, device.Model, device.GraphicsDeviceName, device.OperatingSystem, device.Name,
        device.DeviceId, device.Locale().ToString());
}

// Keeps the exit code, but destroys no static objects: a thread that still runs may be using them.
void SkipCleanUpAtExit() {
    // Exit handlers run in reverse order of registration, so this one comes before the destructors
    // of statics built earlier, and _Exit leaves those out. The flush is needed because _Exit need
    // not write out buffered stdio.
    on_exit(
        [](int code, void*) {
            std::fflush(nullptr);
            std::_Exit(code);
        },
        nullptr);
}

}  // namespace

// The locator and all that it refers to, in the order of their making.
struct TessaneInitializer::Framework {
    Framework(StandIns standIns, std::string gameVersion)
        : Surroundings(std::move(standIns)),
          Storage(StandInOr<FileSystem>(Surroundings.FileSystem), Application::Current().DataFolder()),
          Locator(ServiceLocator::Create({
              .UnixTimeProvider = StandInOr<UnixTimeProvider>(Surroundings.UnixTimeProvider),
              .TimestampGenerator = StandInOr<TimestampGenerator>(Surroundings.TimestampGenerator),
              .LogViewer = Viewer,
              .FileStorage = Storage,
              .ApplicationController = Controller,
              .GameVersion = std::move(gameVersion),
          })) {}

    // The logger is the last of the core services to end, and still writes to the storage.
    ~Framework() {
        // This runs before the members are destroyed, and Locator goes before Storage and Viewer.
        // If the disk were full while the logger writes its last lines, the storage would
        // otherwise raise an event on a hub that has already ended.
        Viewer.Initialize(nullptr);
        Storage.SetEventsHub(nullptr);
        Storage.SetLogger(nullptr);
    }

    // Built from top to bottom and destroyed from bottom to top. Surroundings has to be first,
    // since StandInOr() fills its slots for the members below, and Locator has to follow the
    // viewer, storage and controller that it is given.
    StandIns Surroundings;
    EngineConsoleLogViewer Viewer;
    FileStorage Storage;
    ApplicationController Controller;
    std::unique_ptr<ServiceLocator> Locator;
    std::optional<EngineLogsConnector> Connector;
};

TessaneInitializer::TessaneInitializer() = default;

TessaneInitializer::~TessaneInitializer() {
    if (!_framework || _framework->Locator->Join()) return;
    // An action goes on and may use any service, so they all stay until the process ends.
    _framework.release()->Locator->LogReader.Shutdown();
    SkipCleanUpAtExit();
}

void TessaneInitializer::Initialize() {
    _framework = std::make_unique<Framework>(ForTests, GameVersion());
    ServiceLocator& locator = *_framework->Locator;
    if (ForTests.OnLocatorCreated) ForTests.OnLocatorCreated(locator);

    _framework->Storage.SetLogger(&locator.Logger);
    _framework->Storage.SetEventsHub(&locator.EventsHub);
    _framework->Viewer.Initialize(&locator.Dispatcher);
    locator.AddService(&_framework->Connector.emplace(locator.Logger));

    RoutineRunner& runner = Object().Add<RoutineRunner>();
    locator.AddService(&runner);
    locator.CallDelayer.Initialize(runner);
    Object().Add<TickBehaviour>().Locator = &locator;

    locator.Logger.Info("Tessane initialized, game version " + locator.GameVersion);
    locator.Logger.Info(DeviceBlock(locator.DeviceInfo));
    if (const int removed = locator.LogFilesCleaner.CleanUp(OldLogFilesToKeep); removed > 0)
        locator.Logger.Info(fmt::format("removed old log files count: {}", removed));
}

}  // namespace Tessane
