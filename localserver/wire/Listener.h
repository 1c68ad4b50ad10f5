// The local server's sockets and its thread. One port of 127.0.0.1 serves both: a request for an upgrade becomes a
// WebSocket, any other is HTTP. It knows nothing of the game.
#pragma once
#include "localserver/wire/Http.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string_view>

namespace Server {

using ConnectionId = std::uint64_t;

class Listener {
public:
    // All are called on the listener's thread, and none once its destructor has returned.
    class Events {
    public:
        virtual HttpResponse OnHttp(const HttpRequest& request) = 0;
        virtual int OnUpgrade(ConnectionId connection) = 0;  // the HTTP status that refuses it, or 0
        virtual void OnFrame(ConnectionId connection, std::string_view frame) = 0;
        virtual void OnClosed(ConnectionId connection) = 0;  // once for each that was not refused
        virtual void OnSecond() = 0;
        virtual void OnFault(std::string_view what) = 0;  // one of the others has thrown; the listener goes on

    protected:
        ~Events() = default;
    };

    Listener(std::uint16_t port, Events& events);  // takes the first free port from this one on, or any for 0
    ~Listener();

    std::uint16_t Port() const;

    // Only from another thread; both wait.
    void Run(std::function<void()> action);  // until the listener's thread has run the action
    void AwaitReaders();                     // until each client has read what was sent to it

    // Only on the listener's thread. A connection that has ended is ignored.
    void Send(ConnectionId connection, std::string frame);  // binary, or as text when its last frame came as text
    void Close(ConnectionId connection);                    // after all that was sent; nothing more is heard from it

private:
    struct Inside;
    std::unique_ptr<Inside> _inside;
};

}  // namespace Server
