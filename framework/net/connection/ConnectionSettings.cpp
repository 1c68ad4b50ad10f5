#include "framework/net/connection/ConnectionSettings.h"

#include "engine/content/SettingsFile.h"
#include "engine/platform/Application.h"
#include "framework/core/Services.h"

#include <fmt/format.h>

namespace Tessane {

namespace {

const SettingsFile<ConnectionSettings> file{"Tessane/ConnectionSettings", "cannot get ConnectionSettings from: "};

// What is no address stays as it is, for whoever connects to report.
void ReplacePort(std::string& address, int port) {
    const std::size_t scheme = address.find("://");
    if (scheme == address.npos) return;
    const std::size_t end = std::min(address.find_first_of("/?#", scheme + 3), address.size());
    const std::size_t colon = address.find_last_of(":]@", end - 1);  // one before a ']' or an '@' begins no port
    const std::size_t hostEnd = colon > scheme && address[colon] == ':' ? colon : end;
    address.replace(hostEnd, end - hostEnd, fmt::format(":{}", port));
}

}  // namespace

std::shared_ptr<const ConnectionSettings> ConnectionSettings::Get() {
    const auto loaded = file.Load();
    const std::optional<int> port = Application::Current().ServerPort;
    if (!loaded || !port) return loaded;

    const auto settings = std::make_shared<ConnectionSettings>(*loaded);
    for (NetworkConfiguration& server : settings->Servers) {
        ReplacePort(server.WebService, *port);
        ReplacePort(server.Http, *port);
    }
    return settings;
}

const ConnectionSettings::NetworkConfiguration* ConnectionSettings::GetServerConfiguration(
    std::string_view serverType) const {
    for (const NetworkConfiguration& server : Servers)
        if (server.Type == serverType) return &server;
    Services::Log().Error(fmt::format("unknown server type {} when getting server config", serverType));
    return nullptr;
}

}  // namespace Tessane
