#pragma once
#include "framework/net/transport/WebClientConfig.h"

#include <memory>

namespace Tessane {

// content/Tessane/ConnectionSettings.json: where the game's servers are, and how long to wait for them.
struct ConnectionSettings {
    struct NetworkConfiguration {
        std::string Type = Field("Type");              // "prod" for the production servers
        std::string WebService = Field("WebService");  // the WebSocket's address
        std::string Http = Field("Http");              // ends with a slash: paths are appended
    };

    // Every address has the application's ServerPort, if there is one. When the file is missing: none, and an Error.
    // Main thread only.
    static std::shared_ptr<const ConnectionSettings> Get();

    const NetworkConfiguration* GetServerConfiguration(std::string_view serverType) const;  // null, with an Error

    Tessane::WebClientConfig WebClientConfig = Field("WebClientConfig");
    std::vector<NetworkConfiguration> Servers = Field("Servers");
    int GameRestartOnNetworkNoResponseSeconds = Field("GameRestartOnNetworkNoResponseSeconds", 12);
};

}  // namespace Tessane
