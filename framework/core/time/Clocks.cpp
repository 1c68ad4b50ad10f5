#include "framework/core/time/Clocks.h"

#include "engine/scene/Time.h"
#include "framework/core/Services.h"

namespace Tessane {

using namespace std::chrono;

std::int64_t UnixTimeProvider::GetUnixTimeSeconds() const {
    return floor<seconds>(system_clock::now().time_since_epoch()).count();
}

double TimestampGenerator::GetSecondsFromStartup() const {
    return duration<double>(steady_clock::now() - _start).count();
}

int FrameCountProvider::GetFrameCount() const {
    if (!Services::Initialized()) return -1;
    return std::this_thread::get_id() == _mainThreadId ? Time::Frame() : -static_cast<int>(_lastFrame);
}

void FrameCountProvider::Tick() { _lastFrame = Time::Frame(); }

}  // namespace Tessane
