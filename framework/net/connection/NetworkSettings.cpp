/*
 * Picks the server type once per Reset and looks up that server's addresses on each request for
 * one. The getters return copies of the strings, or nothing when the lookup finds no server.
 */
#include "framework/net/connection/NetworkSettings.h"

#include "framework/core/Services.h"
#include "framework/core/device/DeviceInfo.h"

namespace Tessane {

NetworkSettings::NetworkSettings(std::shared_ptr<const ConnectionSettings> settings,
                                 ServerTypeProvider serverTypeProvider)
    : _settings(std::move(settings)), _serverTypeProvider(std::move(serverTypeProvider)) {
    Reset();
}

std::optional<std::string> NetworkSettings::GetWebSocketsUrl() const {
    const auto* server = Server();
    return server ? std::optional(server->WebService) : std::nullopt;
}

std::optional<std::string> NetworkSettings::GetHttpUrl() const {
    const auto* server = Server();
    return server ? std::optional(server->Http) : std::nullopt;
}

void NetworkSettings::Reset() {
    // A missing provider and an empty answer both end in PROD.
    _serverType = _serverTypeProvider ? _serverTypeProvider().value_or(PROD) : PROD;
    Services::Log().Info("server type: " + _serverType);
}

const ConnectionSettings::NetworkConfiguration* NetworkSettings::Server() const {
    // The build check comes last, so in production a chosen "dev" is logged but "prod" is looked
    // up.
    return _settings ? _settings->GetServerConfiguration(DeviceInfo::IsProdBuild ? PROD : _serverType) : nullptr;
}

}  // namespace Tessane
