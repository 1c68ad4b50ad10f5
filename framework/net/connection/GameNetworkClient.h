#pragma once
#include "framework/net/connection/GameDataWarehouse.h"
#include "framework/net/connection/GameStateChanges.h"
#include "framework/net/connection/NetworkSettings.h"
#include "framework/net/messages/AnalyticsParameters.h"
#include "framework/net/transport/NetworkThread.h"

#include <deque>

namespace Tessane {

class WebSocketClient;

// The game's one connection to its server. It asks one question at a time, reads answers and pushes into the root, and
// reports each kind of loss; it never connects again by itself. Main thread only. See docs/connection.md.
class GameNetworkClient final : public Owner, public IMainThreadTicker {
public:
    using AddMessageParamsDelegate = Callback<NetworkMessage&>;

    // All but the root may be left out.
    struct Setup {
        std::shared_ptr<Model::Root> Data;
        Ref<Tessane::AnalyticsParameters> AnalyticsParameters{};
        Callback<> Restart{};  // the connection is lost, or could not be made
        Tessane::NetworkSettings::ServerTypeProvider ServerTypeProvider{};
        AddMessageParamsDelegate UnLoggedMessageParamsProvider{}, LoggedMessageParamsProvider{};
        IDataUpdateListener* DataUpdateListener = nullptr;  // must outlive the client
    };

    // `gameRestart` is called when an answer is overdue. Without settings no server can be reached.
    GameNetworkClient(std::shared_ptr<const ConnectionSettings> settings, Callback<> gameRestart);
    ~GameNetworkClient() override;

    // Once, before anything else. Begins to connect.
    void Initialize(const ILogger& logger, Setup setup);

    // Queues the request. The callback learns whether the server reported success, once the answer is in the root. For
    // a request that RecreateClient drops, `onLost` runs in its place, inside that call.
    void SendMessage(NetworkMessage message, Callback<bool> onResponseReceived = {}, bool isBlocking = false,
                     Callback<> onLost = {});

    // Drops the connection and all requests, and connects again: at once, or a second after the previous call or
    // attempt. These callbacks replace those of the previous call; the first one runs before any queued request goes
    // out.
    void RecreateClient(const std::string& reason, Callback<> onConnectionCreatedOnce = {},
                        Callback<> onServerDownOnce = {});

    void Tick() override;  // looks whether the answer is overdue

    Model::Root& Data() const { return *_warehouse.value().Data; }
    Tessane::NetworkSettings& NetworkSettings() { return _networkSettings.value(); }

    bool IsConnected() const;
    bool IsConnecting() const { return _connection && !IsConnected(); }  // not while the attempt is put off
    int WaitingForRequestsCount() const { return _request ? 1 : 0; }     // sent, and not answered yet
    int RequestIdInFlight() const { return _request ? _request->Id : 0; }

    int DelayMilliseconds = 0;  // for each attempt and request, to play a slow line; a production build ignores it

private:
    struct ScheduledMessage {
        NetworkMessage Message;
        Callback<bool> OnResponseReceived;
        bool IsBlocking;
        Callback<> OnLost;
    };
    struct RequestData {
        int Id;
        std::string Message;
        double SentAt;
    };

    void SendNext();
    void OnNetworkResponse(NetworkResponseArrived arrived);
    std::optional<std::string> BlockingReason() const;
    std::string DebugText(const RequestData& request) const;
    void ClearOnResponses();

    void CreateConnection(const std::string& reason);
    void CloseConnection();
    void StopCommunication();
    void OnConnectionOpen();
    void OnConnectionClose();
    void OnMessageFailure();
    void OnError();
    void OnServerDown();
    void OnAppPause(bool paused);

    const std::shared_ptr<const ConnectionSettings> _settings;
    const Callback<> _gameRestart;
    const GameStateChanges _gameStateChanges;
    Setup _setup;
    LoggerWrapper _logger;
    std::optional<GameDataWarehouse> _warehouse;
    std::optional<Tessane::NetworkSettings> _networkSettings;

    NetworkThread _thread;
    std::unique_ptr<WebSocketClient> _connection;  // connecting or open
    std::optional<double> _previousRecreateAt;
    Latest _delayedConnect, _delayedSend;
    Callback<> _onConnectionCreatedOnce, _onServerDownOnce;

    std::deque<ScheduledMessage> _scheduledMessages;  // not answered yet, the oldest first
    std::optional<RequestData> _request;              // the oldest one, while it is in flight; ends with the connection
    int _ticksWithoutCheck = 0;
};

}  // namespace Tessane
