// Plays the game server, for tests and for ./run: WebSockets and HTTP on one port of 127.0.0.1. It works on a thread of
// its own from its construction to its destruction. See docs/local-server.md.
#pragma once
#include "engine/base/Files.h"
#include "localserver/wire/Http.h"
#include "localserver/world/WorldSettings.h"

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Server {

// The functions are called on the server's thread, and must not call the server.
struct ServerOptions {
    std::uint16_t Port = 0;                       // if it is taken, the next free one; 0: any
    std::function<std::int64_t()> Clock{};        // Unix seconds; without it, the machine's clock
    bool AdvancesByItself = true;                 // each second; otherwise only with a request and with CatchUp
    std::function<void(std::string_view)> Log{};  // without it, nothing is logged
    std::function<std::optional<HttpResponse>(const HttpRequest&)> Http{};  // asked before the server's own answers
    WorldSettings World = LoadWorldSettings();
    std::filesystem::path DataFolder{};  // the client's: the game is kept below it; empty: in memory only
    std::filesystem::path AssetsFolder = Engine::ProgramFolder() / "server";  // with "files_list.json" and "assets"
};

struct ReceivedRequest {
    std::string Task;
    std::int64_t Id = 0;
    std::string Document;  // letter by letter
};

// Any thread may call it. When a call returns, it has taken effect, and what it sends is on its way.
class LocalServer {
public:
    explicit LocalServer(ServerOptions options = {});  // listens when it returns; throws if it cannot
    ~LocalServer();                                    // cuts all connections

    std::uint16_t Port() const;
    std::string WebSocketUrl() const;  // "ws://127.0.0.1:8081/"
    std::string HttpUrl() const;       // "http://127.0.0.1:8081/"
    std::string AssetsUrl() const;     // "http://127.0.0.1:8081/assets/"

    // "silence on", "silence off", "mute unlogged/nop", "drop", "refuse 502", "refuse 0", "maintenance 60",
    // "version 2.0", "push {…}", "answer unlogged/nop {…}", "answer unlogged/nop", "assets off", "assets on",
    // "requests", and those of the subjects. Gives what the control has to tell, and throws std::invalid_argument for
    // anything else. "push" sends its text as one frame, unread: it may be faulty, or hold several documents. The
    // document of "answer" gets the request's "req_id", and "ts" unless it has one.
    std::string Control(std::string_view command);

    // Does at once what has fallen due by the clock, which otherwise happens within a second.
    void CatchUp();

    // Waits until the clients have read all that was sent to them.
    void AwaitReaders();

    std::vector<ReceivedRequest> Requests() const;   // the last 10,000, answered or not, the oldest first
    std::int64_t LastRequestId() const;              // 0 before the first
    std::vector<std::string> AssetRequests() const;  // likewise the names behind "/assets/", as sent
    std::size_t ConnectionCount() const;             // open WebSockets
    std::size_t UpgradeCount() const;                // requests for a WebSocket so far, the refused ones too

private:
    class Inside;
    std::unique_ptr<Inside> _inside;
};

}  // namespace Server
