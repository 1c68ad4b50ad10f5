/*
 * Reads the system clock, a steady clock and the engine's frame counter; the last reaches other
 * threads through the value that Tick stores.
 */
#include "framework/core/time/Clocks.h"

#include "engine/scene/Time.h"
#include "framework/core/Services.h"

#include <ctime>

namespace Tessane {

using namespace std::chrono;

std::int64_t UnixTimeProvider::GetUnixTimeSeconds() const { return std::time(nullptr); }

double TimestampGenerator::GetSecondsFromStartup() const {
    return duration<double>(steady_clock::now() - _start).count();
}

int FrameCountProvider::GetFrameCount() const {
    if (!Services::Initialized()) return -1;
    // With 120 stored by the last Tick, another thread gets -120.
    return std::this_thread::get_id() == _mainThreadId ? Time::Frame() : -static_cast<int>(_lastFrame);
}

void FrameCountProvider::Tick() { _lastFrame = Time::Frame(); }

}  // namespace Tessane
