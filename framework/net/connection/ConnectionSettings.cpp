/*
 * Hands out the servers' settings from the content file, with the application's own port put into
 * both addresses of each server when it has one.
 */
#include "framework/net/connection/ConnectionSettings.h"

#include "engine/content/SettingsFile.h"
#include "engine/platform/Application.h"
#include "framework/core/Services.h"
#include "framework/net/transport/ServerAddress.h"

#include <fmt/format.h>

namespace Tessane {

namespace {

const SettingsFile<ConnectionSettings> file{"Tessane/ConnectionSettings", "cannot get ConnectionSettings from: "};

}  // namespace

std::shared_ptr<const ConnectionSettings> ConnectionSettings::Get() {
    const auto loaded = file.Load();
    const std::optional<int> port = Application::Current().ServerPort;
    if (!loaded || !port) return loaded;

    // The loaded settings are const, so the ports change in a copy. Without a port the caller gets
    // the loaded object itself.
    const auto settings = std::make_shared<ConnectionSettings>(*loaded);
    for (NetworkConfiguration& server : settings->Servers) {
        server.WebService = ReplacePort(server.WebService, *port);
        server.Http = ReplacePort(server.Http, *port);
    }
    return settings;
}

const ConnectionSettings::NetworkConfiguration* ConnectionSettings::GetServerConfiguration(
    std::string_view serverType) const {
    // The first exact match wins. The pointer leads into Servers, so it is good only while these
    // settings live.
    for (const NetworkConfiguration& server : Servers)
        if (server.Type == serverType) return &server;
    Services::Log().Error(fmt::format("unknown server type {} when getting server config", serverType));
    return nullptr;
}

}  // namespace Tessane
