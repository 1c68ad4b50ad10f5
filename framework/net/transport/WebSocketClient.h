#pragma once
#include "engine/scene/Owner.h"
#include "framework/net/transport/NetworkResponse.h"
#include "framework/net/transport/NetworkThread.h"
#include "framework/net/transport/WebClientConfig.h"

namespace Tessane {

// One connection to the game server; a new connection takes a new client. Main thread only: what happens on the line
// comes through the dispatcher, never inside a call, and a callback or listener may destroy the client.
class WebSocketClient final : public Owner {
public:
    // `logger` is used on the network thread too, and must outlive that (a wrapper need not).
    WebSocketClient(NetworkThread& thread, std::string serverUrl, const ILogger& logger, WebClientConfig config = {});
    ~WebSocketClient() override;  // closes

    // Each runs once at most, none after Close. `onClose`: the server has closed in good order. `onError`: any other
    // end, also an address that is none, a refused upgrade (see StatusCode) and a line that has gone silent.
    void Connect(Callback<> onOpen, Callback<> onClose, Callback<> onError);

    // One frame. Before the connection is open it waits, and goes out behind `onOpen`. False: empty, or closed.
    bool SendMessage(std::string message, FrameKind kind = FrameKind::Binary);

    void Close();

    bool IsConnected() const { return _state == State::Open; }
    int StatusCode() const { return _statusCode; }  // of the answer to the upgrade request; 0 without one

    const int ID;
    Event<NetworkResponse&> OnDataReceived;  // each frame, in order; a listener may take the documents out

private:
    enum class State { New, Connecting, Open, Closed };
    friend constexpr std::string_view NamesOf(State) { return "New Connecting Open Closed"; }
    class Relay;
    struct Callbacks {
        Callback<> OnOpen, OnClose, OnError;
    };

    void OnOpen(std::chrono::milliseconds latency);
    void OnResponse(NetworkResponse& response);
    void OnEnd(std::string_view logLine, Callback<> callback);
    void Drop();

    NetworkThread& _thread;
    const std::string _serverUrl;
    const WebClientConfig _config;
    const LoggerWrapper _logger;
    State _state = State::New;
    int _statusCode = 0;
    Callbacks _callbacks;
    std::shared_ptr<WebSocket> _webSocket;
    std::vector<std::pair<std::string, FrameKind>> _sendQueue;
};

}  // namespace Tessane
