#pragma once
#include "framework/core/time/Clocks.h"

#include <cmath>

namespace Tessane {

// Both of the framework's clocks, standing still until they are moved. The Unix time begins at the real one.
class TestClock final : public IUnixTimeProvider, public ITimestampGenerator {
public:
    std::int64_t GetUnixTimeSeconds() const override { return _unixAtStartup + std::llround(std::floor(_seconds)); }
    double GetSecondsFromStartup() const override { return _seconds; }

    void Advance(double seconds) { _seconds += seconds; }
    // As when the player sets the device's clock: the time since start-up stays.
    void SetUnixTime(std::int64_t seconds) { _unixAtStartup += seconds - GetUnixTimeSeconds(); }

private:
    std::atomic<std::int64_t> _unixAtStartup = UnixTimeProvider().GetUnixTimeSeconds();
    std::atomic<double> _seconds = 0;
};

}  // namespace Tessane
