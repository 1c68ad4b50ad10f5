#include "framework/net/transport/WebSocketClient.h"

#include "engine/base/Names.h"
#include "engine/platform/Application.h"
#include "engine/text/Utf8.h"
#include "framework/core/ServiceLocator.h"

#include <fmt/format.h>

namespace Tessane {

namespace {

std::string ReceivedLine(std::string_view frame, FrameKind kind) {
    std::string text = LogTextOf(frame);
    if (ValidUtf8(text) != text) text = fmt::format("byte[{}] cannot convert to string", frame.size());
    const bool isText = kind == FrameKind::Text;
    return fmt::format("received {} data (length: {} count: {}): {}", isText ? "text" : "binary",
                       isText ? CharacterCount(frame) : std::ssize(frame), SplitFrame(frame).size(), text);
}

}  // namespace

// The client's ear on the network thread. It does the slow work there, and passes the rest on to the main thread.
class WebSocketClient::Relay final : public WebSocket::Listener {
public:
    using Notice = std::function<void(WebSocketClient&)>;

    Relay(LoggerWrapper logger, Callback<const Notice&> deliver)
        : _logger(std::move(logger)), _deliver(std::move(deliver)) {}

    void OnStatus(int httpStatus) override {
        Post([httpStatus](WebSocketClient& client) { client._statusCode = httpStatus; });
    }

    void OnOpen(std::chrono::milliseconds latency) override {
        Post([latency](WebSocketClient& client) { client.OnOpen(latency); });
    }

    void OnFrame(std::string_view frame, FrameKind kind) override {
        if (_logger.IsOn()) _logger.Info(ReceivedLine(frame, kind));
        auto response = std::make_shared<NetworkResponse>(ParseFrame(frame, _logger, Document::SpareBytes));
        Post([response = std::move(response)](WebSocketClient& client) { client.OnResponse(*response); });
    }

    void OnClosed(int code, std::string message) override {
        Post([line = fmt::format("on closed - code: {} message: {}", code, message)](WebSocketClient& client) {
            client.OnEnd(line, client._callbacks.OnClose);
        });
    }

    void OnFault(std::string_view text) override { _logger.Error(text); }

    void OnError(std::string reason) override {
        Post([line = "on error - reason: " + reason](WebSocketClient& client) {
            client.OnEnd(line, client._callbacks.OnError);
        });
    }

private:
    void Post(Notice notice) {
        _dispatcher.TryExecuteOnMainThreadAsync(std::bind_front(_deliver, std::move(notice)));
        _alarm.Ring();
    }

    const LoggerWrapper _logger;
    const Callback<const Notice&> _deliver;
    Dispatcher& _dispatcher = Services::Core()->Dispatcher;
    FrameAlarm& _alarm = Application::Current().FrameAlarm;
};

WebSocketClient::WebSocketClient(NetworkThread& thread, std::string serverUrl, const ILogger& logger,
                                 WebClientConfig config)
    : ID(thread.NextClientId()),
      _thread(thread),
      _serverUrl(std::move(serverUrl)),
      _config(config),
      _logger(logger.GetWrapper(fmt::format("WSC_{}", ID))) {}

WebSocketClient::~WebSocketClient() {
    if (_webSocket) _webSocket->Close();
}

void WebSocketClient::Connect(Callback<> onOpen, Callback<> onClose, Callback<> onError) {
    if (_state != State::New)
        return _logger.Info(fmt::format("skipping connect request, state: {}, is opened: {}", NameOf(_state),
                                        IsConnected() ? "True" : "False"));
    _callbacks = {std::move(onOpen), std::move(onClose), std::move(onError)};
    _logger.Info("starting connection");
    _state = State::Connecting;
    auto relay = std::make_unique<Relay>(_logger, Late([this](const Relay::Notice& notice) { notice(*this); }));
    _webSocket = _thread.Open(_serverUrl, _config, std::move(relay));
}

bool WebSocketClient::SendMessage(std::string message, FrameKind kind) {
    const std::string_view kindName = kind == FrameKind::Text ? "string" : "binary";
    if (_state == State::Closed) {
        _logger.Warning("cannot send message, socket is closed");
        return false;
    }
    if (message.empty()) {
        _logger.Warning(fmt::format("empty {} message", kindName));
        return false;
    }
    if (IsConnected()) {
        if (_logger.IsOn())
            _logger.Info(fmt::format("sending {} message to {}: {}", kindName, _serverUrl, LogTextOf(message)));
        _webSocket->Send(std::move(message), kind);
    } else {
        _logger.Info("client is not connected, will send message later, current state: " +
                     (_webSocket ? NameOf(_state) : ""));
        _sendQueue.emplace_back(std::move(message), kind);
    }
    return true;
}

void WebSocketClient::Close() {
    _logger.Info(_webSocket ? "closing connection, current state: " + NameOf(_state)
                            : "not closing, web socket is null");
    Drop();
}

void WebSocketClient::OnOpen(std::chrono::milliseconds latency) {
    if (_state == State::Closed) return;
    _state = State::Open;
    _logger.Info("on open");
    if (_config.StartPingThread) _logger.Info(fmt::format("latency: {}", latency.count()));

    const Ref<WebSocketClient> self = this;
    std::exchange(_callbacks.OnOpen, {})();
    if (!self) return;
    for (auto& [message, kind] : std::exchange(_sendQueue, {})) SendMessage(std::move(message), kind);
}

void WebSocketClient::OnResponse(NetworkResponse& response) {
    if (_state == State::Closed) return _logger.Info("should not receive data, socket is closed");
    OnDataReceived(response);
}

void WebSocketClient::OnEnd(std::string_view logLine, Callback<> callback) {
    if (_state == State::Closed) return;
    _logger.Info(logLine);
    Drop();
    callback();
}

void WebSocketClient::Drop() {
    _state = State::Closed;
    _sendQueue.clear();
    _callbacks = {};
    if (_webSocket) std::exchange(_webSocket, {})->Close();
}

}  // namespace Tessane
