#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Event.h"

#include <string>

namespace Tessane {

// The service that collects loading times from all devices. A group is a wait of the player; recordings are its steps.
class LoadingTelemetry {
public:
    enum class ResultCode { Ok, Failed };
    friend constexpr std::string_view NamesOf(ResultCode) { return "Ok Failed"; }
    enum class LoadingState { Unknown, FirstRun, ColdStart, WarmStart, HotStart, InterLevel };
    friend constexpr std::string_view NamesOf(LoadingState) {
        return "Unknown FirstRun ColdStart WarmStart HotStart InterLevel";
    }
    enum class Connectivity { Unknown, Wifi, Cellular };
    friend constexpr std::string_view NamesOf(Connectivity) { return "Unknown Wifi Cellular"; }

    struct Metadata {
        LoadingState State = LoadingState::Unknown;
        Connectivity Network = Connectivity::Unknown;
    };
    using Handle = int;

    ResultCode Start();

    // The annotation is the game's own, and means nothing to the service.
    Handle StartGroup(const Metadata& metadata, const std::string& annotation);
    void StopGroup(Handle group);
    Handle StartRecording(const Metadata& metadata, const std::string& annotation);
    void StopRecording(Handle recording);

    Event<const std::string& /*requestName*/> Uploaded;
    Event<const std::string&> FidelityParamsReceived;

private:
    Handle _lastHandle = 0;
};

}  // namespace Tessane
