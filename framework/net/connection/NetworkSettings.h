#pragma once
#include "framework/net/connection/ConnectionSettings.h"

#include <functional>
#include <optional>

namespace Tessane {

// The addresses of the chosen server. A production build knows only "prod", whatever was chosen. Main thread only.
class NetworkSettings {
public:
    using ServerTypeProvider = std::function<std::optional<std::string>()>;
    static constexpr const char* PROD = "prod";

    // Either may be missing. Without a provider, or without an answer from it, the type is "prod".
    explicit NetworkSettings(std::shared_ptr<const ConnectionSettings> settings,
                             ServerTypeProvider serverTypeProvider = {});

    // None without settings. For a type that the settings don't list: none, and an Error.
    std::optional<std::string> GetWebSocketsUrl() const;
    std::optional<std::string> GetHttpUrl() const;

    void Reset();  // asks the provider again; until then a new choice has no effect

private:
    const ConnectionSettings::NetworkConfiguration* Server() const;

    std::shared_ptr<const ConnectionSettings> _settings;
    ServerTypeProvider _serverTypeProvider;
    std::string _serverType;
};

}  // namespace Tessane
