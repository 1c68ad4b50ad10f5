#pragma once
#include "engine/scene/Component.h"

namespace Tessane {

class IFileSystem;
class ITimestampGenerator;
class IUnixTimeProvider;
class ServiceLocator;

// Starts the framework when it wakes, and ends it when it is freed. It belongs on the scene's first object: there it
// wakes first, its tick comes before any screen's update, and it is the last to go.
class TessaneInitializer : public Component {
public:
    // What a test may put in place of the real thing, before the component wakes.
    struct StandIns {
        std::shared_ptr<IUnixTimeProvider> UnixTimeProvider;
        std::shared_ptr<ITimestampGenerator> TimestampGenerator;
        std::shared_ptr<IFileSystem> FileSystem;
        std::function<void(ServiceLocator&)> OnLocatorCreated;  // before the rest of the start-up
    };

    TessaneInitializer();
    ~TessaneInitializer() override;

    StandIns ForTests;

protected:
    virtual std::string GameVersion() const = 0;
    virtual void Initialize();  // the game's own calls this one first

private:
    struct Framework;
    void OnWake() final { Initialize(); }

    std::unique_ptr<Framework> _framework;
};

}  // namespace Tessane
