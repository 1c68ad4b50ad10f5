// The local server, until SIGINT or SIGTERM. Its one line of output ends with the port; the log goes to stderr.
// Exit code 0: it was ended; 1: it failed; 2: it was started wrongly.
#include "localserver/LocalServer.h"

#include "engine/base/FolderLock.h"
#include "localserver/wire/Documents.h"
#include "localserver/world/PlayedWorld.h"

#include <csignal>
#include <fmt/format.h>

using namespace Server;

namespace {

constexpr std::uint16_t UsualPort = 8081;

std::optional<ServerOptions> ParseOptions(std::vector<std::string_view> arguments) {
    std::string product = "velmora";
    if (!arguments.empty() && !arguments[0].starts_with("--")) {
        product = arguments[0];
        arguments.erase(arguments.begin());
        if (!Engine::FileInside(Engine::ProjectFolder() / "content", product + "/Product.json")) return std::nullopt;
    }
    if (arguments.size() % 2 != 0) return std::nullopt;
    // On a full disk fmt::print would throw, and end the server.
    const auto log = [](std::string_view line) {
        std::fputs(fmt::format("[LOCAL_SERVER] {}\n", line).c_str(), stderr);
    };
    ServerOptions options{.Port = UsualPort, .Log = log, .World = PlayedWorld(product)};
    for (std::size_t i = 0; i < arguments.size(); i += 2) {
        const std::string_view option = arguments[i], value = arguments[i + 1];
        const std::int64_t port = ParseNumber(value).value_or(-1);
        if (option == "--port" && port >= 0 && port <= UINT16_MAX)
            options.Port = static_cast<std::uint16_t>(port);
        else if (option == "--data" && !value.empty() && !value.starts_with("--"))
            options.DataFolder = value;
        else
            return std::nullopt;
    }
    return options;
}

void Serve(const ServerOptions& options) {
    // Blocked before the server's thread begins, so that they come to `sigwait`.
    sigset_t endings;
    sigemptyset(&endings);
    sigaddset(&endings, SIGINT);
    sigaddset(&endings, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &endings, nullptr);

    std::optional<Engine::FolderLock> lock;  // of the server's own part: the data folder itself is the client's
    if (!options.DataFolder.empty()) lock.emplace(options.DataFolder / "localserver");

    const LocalServer server(options);
    fmt::print("The local server listens on 127.0.0.1:{}\n", server.Port());
    if (std::fflush(stdout) != 0 && errno == EPIPE) return;  // whoever started it is gone already

    int received = 0;
    sigwait(&endings, &received);
}

}  // namespace

int main(int count, char** arguments) {
    try {
        const auto options = ParseOptions({arguments + 1, arguments + count});
        if (!options) {
            std::fputs("Usage: local_server [velmora|kestrow] [--port N] [--data FOLDER]\n", stderr);
            return 2;
        }
        Serve(*options);
        return 0;
    } catch (const std::exception& error) {
        std::fputs(fmt::format("Error: {}\n", error.what()).c_str(), stderr);
        return 1;
    }
}
