#pragma once
#include "engine/base/Single.h"
#include "engine/canvas/Display.h"
#include "engine/content/Package.h"
#include "engine/content/Resources.h"
#include "engine/scene/Scene.h"

namespace Engine {

inline constexpr Vector2 DesignSize{640, 1136};  // of the canvas, in its units
inline constexpr double SecondsPerFrame = 1.0 / 60;

struct ApplicationOptions {
    std::string Product = "velmora";                  // its folder in `content/`
    std::filesystem::path DataFolder;                 // all that is kept
    std::vector<std::filesystem::path> ExtraContent;  // looked at before the product's own
    Vector2 WindowSize = DesignSize;                  // in pixels
    bool HasDisplay = false;
};

// The running program: owns every part of the engine and brings them forward, frame by frame.
class Application : public Single<Application> {
public:
    explicit Application(ApplicationOptions options);
    ~Application();

    void Step(double seconds = SecondsPerFrame);  // one frame, without waiting
    const std::filesystem::path& DataFolder() const { return _options.DataFolder; }

    Event<> QuittingEvent;  // once, after the last frame

private:
    const ApplicationOptions _options;
    Resources _resources;
    Package _package;
    Scene _scene;
    Display _display;
};

}  // namespace Engine
