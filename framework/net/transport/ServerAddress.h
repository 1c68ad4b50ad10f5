#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Tessane {

struct ServerAddress {
    bool IsSecure = false;
    std::string Authority;  // host and port as they were written
    std::string Host;       // an IPv6 address without its brackets
    std::uint16_t Port = 0;
    std::string Target;  // path and query

    bool operator==(const ServerAddress&) const = default;
};

// Reads "ws://host:port/path?query", or the same with "wss". Port, path and query may be missing.
std::optional<ServerAddress> ParseServerAddress(std::string_view url);

}  // namespace Tessane
