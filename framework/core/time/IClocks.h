// The framework's clocks. Any thread may read them; tests put their own in their place.
#pragma once
#include <cstdint>

namespace Tessane {

class IUnixTimeProvider {
public:
    virtual ~IUnixTimeProvider() = default;
    virtual std::int64_t GetUnixTimeSeconds() const = 0;
};

// The time since the service locator was made.
class ITimestampGenerator {
public:
    virtual ~ITimestampGenerator() = default;
    virtual double GetSecondsFromStartup() const = 0;
    double GetMillisecondsFromStartupDouble() const { return GetSecondsFromStartup() * 1000; }
};

class IFrameCountProvider {
public:
    virtual ~IFrameCountProvider() = default;
    // On other threads the main thread's last frame, negated; -1 before there is a service locator.
    virtual int GetFrameCount() const = 0;
};

}  // namespace Tessane
