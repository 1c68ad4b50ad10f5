// The local server, until SIGINT or SIGTERM. Its one line of output ends with the port; the log goes to stderr.
// Exit code 0: it was ended; 1: it failed; 2: it was started wrongly.
#include "localserver/LocalServer.h"

#include "localserver/Documents.h"

#include <csignal>
#include <fmt/format.h>

using namespace Server;

namespace {

constexpr std::uint16_t UsualPort = 8081;

std::optional<std::uint16_t> ParsePort(const std::vector<std::string_view>& arguments) {
    if (arguments.empty()) return UsualPort;
    const auto port = arguments.size() == 2 && arguments[0] == "--port" ? ParseNumber(arguments[1]) : std::nullopt;
    if (!port || *port < 0 || *port > UINT16_MAX) return std::nullopt;
    return *port;
}

void Serve(std::uint16_t port) {
    // Blocked before the server's thread begins, so that they come to `sigwait`.
    sigset_t endings;
    sigemptyset(&endings);
    sigaddset(&endings, SIGINT);
    sigaddset(&endings, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &endings, nullptr);

    const LocalServer server(
        {.Port = port, .Log = [](std::string_view line) { fmt::print(stderr, "[LOCAL_SERVER] {}\n", line); }});
    fmt::print("The local server listens on 127.0.0.1:{}\n", server.Port());
    if (std::fflush(stdout) != 0) return;  // whoever started it is gone already

    int received = 0;
    sigwait(&endings, &received);
}

}  // namespace

int main(int count, char** arguments) {
    const auto port = ParsePort({arguments + 1, arguments + count});
    if (!port) {
        fmt::print(stderr, "Usage: local_server [--port N]\n");
        return 2;
    }
    try {
        Serve(*port);
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "Error: {}\n", error.what());
        return 1;
    }
}
