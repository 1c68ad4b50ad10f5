#pragma once
#include "bench/OptionsWith.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/TessaneInitializer.h"

namespace Tessane {

// The core services, without a window and without a game, for as long as it lives.
class RunningFramework {
public:
    RunningFramework() {
        SceneObject& app = Scene::Current().Root().AddChild("App");
        app.SetActive(false);
        app.Add<Initializer>().ForTests.OnLocatorCreated = [](ServiceLocator& core) {
            core.Logger.IsVerboseMode = false;
        };
        app.SetActive(true);
    }

    void Step() { _application.Step(); }

private:
    class Initializer : public TessaneInitializer {
        std::string GameVersion() const override { return "0.0.0.1"; }
    };

    TemporaryFolder _data;
    Application _application{OptionsWith(_data)};
};

}  // namespace Tessane
