#pragma once
#include <cstdint>
#include <string>

namespace Tessane {

// A port of 127.0.0.1 that never answers: connecting to it neither succeeds nor fails.
class DeadPort {
public:
    DeadPort();
    DeadPort(const DeadPort&) = delete;
    ~DeadPort();

    std::uint16_t Port() const { return _port; }
    std::string WebSocketUrl() const { return "ws://127.0.0.1:" + std::to_string(_port) + "/"; }

private:
    int _listener, _waiting;
    std::uint16_t _port = 0;
};

}  // namespace Tessane
