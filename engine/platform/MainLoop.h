#pragma once
#include <chrono>
#include <optional>

namespace Engine {

class Application;

// Steps an application at its frame rate, and hands it what the system reports: the window's state, input, and the
// wish to end. Tests do without it and step by themselves.
class MainLoop {
public:
    // From now on SIGINT and SIGTERM no longer kill the process: they quit the application.
    explicit MainLoop(Application& application);

    // Waits until the next frame is due, or the application's FrameAlarm rings, and plays it. Without a display it
    // counts exactly SecondsPerFrame, however long it took, so that every run is like the other.
    void PlayFrame();

private:
    using Stopwatch = std::chrono::steady_clock;
    void WaitForFrame();
    void ReadSystemEvents();

    Application& _application;
    Stopwatch::time_point _due;
    std::optional<Stopwatch::time_point> _lastFrame;
};

}  // namespace Engine
