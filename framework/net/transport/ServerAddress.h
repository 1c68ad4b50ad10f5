#pragma once
#include <cstdint>
#include <optional>
#include <string>

namespace Tessane {

struct ServerAddress {
    bool IsSecure = false;
    std::string Authority;  // host and port, or the host alone when the address has no port
    std::string Host;       // an IPv6 address without its brackets
    std::uint16_t Port = 0;
    std::string Target;  // path and query

    bool operator==(const ServerAddress&) const = default;
};

// Reads "ws://host:port/path?query", or the same with "wss". Port, path and query may be missing. A user is refused.
std::optional<ServerAddress> ParseServerAddress(const std::string& url);

// Takes any kind of address. A text that is none stays as it is, and whoever connects reports it.
std::string ReplacePort(const std::string& url, int port);

}  // namespace Tessane
