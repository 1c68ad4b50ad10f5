#include "engine/platform/FrameAlarm.h"

#include <utility>

namespace Engine {

void FrameAlarm::Ring() {
    {
        const std::lock_guard lock(_mutex);
        _hasRung = true;
    }
    _rung.notify_one();
}

bool FrameAlarm::WaitUntil(std::chrono::steady_clock::time_point time) {
    std::unique_lock lock(_mutex);
    return _rung.wait_until(lock, time, [this] { return std::exchange(_hasRung, false); });
}

}  // namespace Engine
