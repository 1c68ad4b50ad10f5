/*
 * Implements the three clock interfaces. Two need no upkeep, while the frame counter depends on
 * Tick to pass the main thread's frame on to other threads.
 */
#pragma once
#include "framework/core/IMainThreadTicker.h"
#include "framework/core/threading/ConcurrentValues.h"
#include "framework/core/time/IClocks.h"

#include <chrono>
#include <thread>

namespace Tessane {

class UnixTimeProvider final : public IUnixTimeProvider {
public:
    std::int64_t GetUnixTimeSeconds() const override;
};

// Counts from its making.
class TimestampGenerator final : public ITimestampGenerator {
public:
    double GetSecondsFromStartup() const override;

private:
    // Steady, so setting the device's time does not make the count jump.
    const std::chrono::steady_clock::time_point _start = std::chrono::steady_clock::now();
};

// To be made on the main thread.
class FrameCountProvider final : public IFrameCountProvider, public IMainThreadTicker {
public:
    int GetFrameCount() const override;
    void Tick() override;

private:
    // Taken from the constructing thread; GetFrameCount compares its caller with it.
    const std::thread::id _mainThreadId = std::this_thread::get_id();
    ConcurrentLong _lastFrame;
};

}  // namespace Tessane
