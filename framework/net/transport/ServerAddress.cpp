#include "framework/net/transport/ServerAddress.h"

#include "engine/base/Names.h"

#include <algorithm>
#include <charconv>

namespace Tessane {

std::optional<ServerAddress> ParseServerAddress(std::string_view url) {
    const std::size_t schemeEnd = url.find("://");
    if (schemeEnd == url.npos || std::ranges::any_of(url, [](unsigned char sign) { return sign <= ' '; })) return {};
    ServerAddress address;
    address.IsSecure = Engine::EqualsIgnoringCase(url.substr(0, schemeEnd), "wss");
    if (!address.IsSecure && !Engine::EqualsIgnoringCase(url.substr(0, schemeEnd), "ws")) return {};

    url.remove_prefix(schemeEnd + 3);
    url = url.substr(0, url.find('#'));
    std::string_view host = url.substr(0, url.find_first_of("/?"));
    address.Authority = host;
    address.Target = url.substr(host.size());
    if (!address.Target.starts_with('/')) address.Target.insert(0, "/");

    address.Port = address.IsSecure ? 443 : 80;
    if (const std::size_t colon = host.rfind(':'); colon != host.npos && !host.ends_with(']')) {
        const auto [end, error] = std::from_chars(host.begin() + colon + 1, host.end(), address.Port);
        if (error != std::errc() || end != host.end()) return {};
        host = host.substr(0, colon);
    }
    const bool isInBrackets = host.starts_with('[') && host.ends_with(']');
    address.Host = isInBrackets ? host.substr(1, host.size() - 2) : host;
    if (address.Host.empty() || address.Host.find_first_of(isInBrackets ? "[]@" : "[]@:") != host.npos) return {};
    return address;
}

}  // namespace Tessane
