#pragma once
#include "framework/net/transport/WebSocket.h"

namespace Tessane {

struct WebClientConfig;

// The one thread that runs all connections. Keep it as a member: it must outlive its clients, and end before the
// services do. Its end cuts off whatever is still connecting or closing, and waits for no peer and no name lookup.
class NetworkThread {
public:
    NetworkThread();
    ~NetworkThread();

    int NextClientId() { return ++_lastClientId; }  // from 1

    // Begins to connect to a "ws://" or "wss://" address. Whatever goes wrong, `listener` hears of it later.
    std::shared_ptr<WebSocket> Open(const std::string& address, const WebClientConfig& config,
                                    std::unique_ptr<WebSocket::Listener> listener);

private:
    struct Loop;
    std::unique_ptr<Loop> _loop;
    int _lastClientId = 0;
};

}  // namespace Tessane
