#pragma once
#include "engine/scene/Owner.h"
#include "framework/net/messages/NetworkMessage.h"

#include <utility>

namespace Tessane {

// A measurement that waits for a request to ride on. A newer one replaces it.
template <class T>
class LoggedParameter {
public:
    explicit LoggedParameter(std::string name) : Name(std::move(name)) {}

    void Set(T value) { _value = std::move(value); }
    std::optional<T> TryGetAndReset() { return std::exchange(_value, std::nullopt); }

    const std::string Name;

private:
    std::optional<T> _value;
};

// A custom service: what the next request tells the server's statistics, once. Main thread only.
class AnalyticsParameters final : public Owner {
public:
    void AddToMessage(NetworkMessage& message) { message.AddIf(StartDuration.Name, StartDuration.TryGetAndReset()); }

    LoggedParameter<std::int64_t> StartDuration{"launch_time"};  // milliseconds
};

}  // namespace Tessane
