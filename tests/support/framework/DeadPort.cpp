#include "tests/support/framework/DeadPort.h"

#include <netinet/in.h>
#include <poll.h>
#include <system_error>
#include <unistd.h>

namespace Tessane {

// One connection that nobody accepts fills the listener's queue, and the system then ignores all others.
DeadPort::DeadPort()
    : _listener(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)),
      _waiting(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    auto* general = reinterpret_cast<sockaddr*>(&address);
    socklen_t size = sizeof address;
    pollfd queued{_listener, POLLIN, 0};
    if (bind(_listener, general, size) || listen(_listener, 0) || getsockname(_listener, general, &size) ||
        connect(_waiting, general, size) || poll(&queued, 1, 5000) != 1)
        throw std::system_error(errno, std::generic_category(), "cannot make a dead port");
    _port = ntohs(address.sin_port);
}

DeadPort::~DeadPort() {
    close(_waiting);
    close(_listener);
}

}  // namespace Tessane
