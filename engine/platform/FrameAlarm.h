#pragma once
#include <chrono>
#include <condition_variable>
#include <mutex>

namespace Engine {

// Ends the main loop's rest between two pictures, so that a server's answer does not wait for the next one. Not for
// what comes in streams, like the pointer's moves: each ring costs a frame.
class FrameAlarm {
public:
    void Ring();  // from any thread; when nobody waits, it ends the next wait

    bool WaitUntil(std::chrono::steady_clock::time_point time);  // whether it has rung

private:
    std::mutex _mutex;
    std::condition_variable _rung;
    bool _hasRung = false;
};

}  // namespace Engine
