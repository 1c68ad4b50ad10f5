/*
 * Sends the game's messages one at a time over a WebSocket and waits for each answer before the
 * next goes out. Messages queue up in SendMessage; the front one stays in the queue while it is in
 * flight and leaves it when the warehouse reports its id. A connection that opens, or an answer
 * that arrives, sets the queue going again. Tick watches for an answer that is overdue. Closing
 * the connection keeps the queue, while RecreateClient empties it and tells each sender that its
 * message is lost.
 */
#include "framework/net/connection/GameNetworkClient.h"

#include "framework/core/ServiceLocator.h"
#include "framework/net/connection/ConnectionEvents.h"
#include "framework/net/transport/WebSocketClient.h"
#include "framework/ui/ILocalization.h"

#include <fmt/format.h>

namespace Tessane {

namespace {

using Status = NetworkStatusEvent::StatusType;

constexpr double ReconnectDelaySeconds = 1;
constexpr int TicksWithoutCheckAfterPause = 4;
constexpr int BadGateway = 502;
constexpr int ServerDownSeconds = 900;

double Now() { return Services::Core()->TimestampGenerator.GetSecondsFromStartup(); }

template <class T>
void Rise(T event) {
    Services::Core()->EventsHub.Rise(std::move(event));
}

// The next request goes out after these callbacks. So an exception in one of them is only logged: no time-out would
// notice a queue that stands still.
template <class... Args>
void CallAndGoOn(const ILogger& logger, const Callback<Args...>& callback, Args... args) {
    try {
        callback(args...);
    } catch (...) {
        logger.Exception(std::current_exception());
    }
}

}  // namespace

GameNetworkClient::GameNetworkClient(std::shared_ptr<const ConnectionSettings> settings, Callback<> gameRestart)
    : _settings(std::move(settings)),
      _gameRestart(std::move(gameRestart)),
      _gameStateChanges(Late(&GameNetworkClient::StopCommunication)) {}

GameNetworkClient::~GameNetworkClient() {
    if (Services::Initialized()) Services::Core()->RemoveTicker(this);
}

void GameNetworkClient::Initialize(const ILogger& logger, Setup setup) {
    ServiceLocator& core = *Services::Core();
    _logger = logger.GetWrapper("NET_CLIENT");
    _setup = std::move(setup);
    _warehouse.emplace(_logger, Late(&GameNetworkClient::OnNetworkResponse), _setup.DataUpdateListener, _setup.Data);
    _networkSettings.emplace(_settings, _setup.ServerTypeProvider);
    Listen(core.ApplicationController.QuitEvent, &GameNetworkClient::StopCommunication);
    Listen(core.ApplicationController.PauseEvent, &GameNetworkClient::OnAppPause);
    RecreateClient("initialization");
    core.AddTicker(this);  // behind the warehouse, so an answer that has come is never overdue
}

bool GameNetworkClient::IsConnected() const { return _connection && _connection->IsConnected(); }

// ---- Requests

void GameNetworkClient::SendMessage(NetworkMessage message, Callback<bool> onResponseReceived, bool isBlocking,
                                    Callback<> onLost) {
    // An answer with id 0 is taken for a push, so such a request could never be matched and would
    // block the queue.
    if (message.Id() == 0) return _logger.Error("cannot send message with req_id=0");
    // The parameters are filled in on scheduling, so a message that waits carries those of the
    // moment it was queued.
    if (message.Group() == UnLoggedMessage::GROUP) _setup.UnLoggedMessageParamsProvider(message);
    if (message.Group() == LoggedMessage::GROUP) _setup.LoggedMessageParamsProvider(message);
    if (_logger.IsOn())
        _logger.Info(fmt::format("schedule message to send (client id: {}): {}",
                                 _connection ? std::to_string(_connection->ID) : "", message.GetFullMessageName()));
    if (_setup.AnalyticsParameters) _setup.AnalyticsParameters->AddToMessage(message);

    _scheduledMessages.push_back({std::move(message), std::move(onResponseReceived), isBlocking, std::move(onLost)});
    if (const auto reason = BlockingReason()) Rise(MessageEventData{true, *reason});
    // With others ahead, the answer to the one in front brings this one on. Without an open
    // connection SendNext does nothing, and OnConnectionOpen calls it again.
    if (_scheduledMessages.size() == 1) SendNext();
}

void GameNetworkClient::SendNext() {
    // At most one request is in flight, so calling this once too often does no harm.
    if (_scheduledMessages.empty() || !IsConnected() || _request) return;
    const NetworkMessage& message = _scheduledMessages.front().Message;
    // The delay imitates a slow line and is ignored in production builds. CloseConnection stops
    // the pending send.
    if (DeviceInfo::IsProdBuild || DelayMilliseconds <= 0)
        _connection->SendMessage(message.ToJson());
    else
        Run(_delayedSend, AfterRealSeconds(DelayMilliseconds / 1000.0,
                                           [this, text = message.ToJson()] { _connection->SendMessage(text); }));

    Rise(NetworkStatusEvent{Status::Connected});
    // Noted even while the send is still delayed, so no second message slips out; the delay counts
    // towards the waiting time.
    _request = {message.Id(), message.GetFullMessageName(), Now()};
    if (_logger.IsOn()) _logger.Info("adding response waiting data: " + DebugText(*_request));
}

void GameNetworkClient::OnNetworkResponse(NetworkResponseArrived arrived) {
    if (arrived.ReqId == 0) return _logger.Info("message with no req_id");
    // An answer to anything but the request in flight is ignored, for example one to a request
    // given up earlier.
    if (arrived.ReqId != RequestIdInFlight()) return;
    _logger.Info(fmt::format("waiting message found: \"req_id\":{}", arrived.ReqId));

    // Queue and request are brought up to date before the callback runs, as it may schedule a
    // message itself. If the queue was empty, that message goes out at once, and the SendNext at
    // the end finds it in flight and returns.
    const Callback<bool> onResponseReceived = std::move(_scheduledMessages.front().OnResponseReceived);
    _scheduledMessages.pop_front();
    _request.reset();
    const auto reason = BlockingReason();
    Rise(MessageEventData{reason.has_value(), reason.value_or("no more blocking messages")});
    CallAndGoOn(_logger, onResponseReceived, arrived.Success);
    SendNext();
}

void GameNetworkClient::Tick() {
    if (!_connection) return;
    // After a pause or a resume the next four ticks return here, however long the request has
    // waited.
    if (_ticksWithoutCheck > 0) {
        --_ticksWithoutCheck;
        return;
    }
    if (!_request) return;
    // The cast cuts off the fraction: with the default limit of 12, a wait of 12.9 seconds counts
    // as 12 and is still fine, and 13 is too long.
    const auto seconds = static_cast<std::int64_t>(Now() - _request->SentAt);
    if (seconds <= _settings->GameRestartOnNetworkNoResponseSeconds) return;

    // Written before the request is cleared, since the text is made from it. Clearing it also
    // keeps the next tick from reporting the same wait again.
    const std::string overdue = fmt::format("{}\ntime: {} [s]", DebugText(*_request), seconds);
    ClearOnResponses();
    _logger.Warning("waiting too long for response", {overdue});
    const ILocalization* texts = FindLocalization();
    Rise(ErrorEventData{texts ? texts->Translate("I_NO_ANSWER") : "network communication problem"});
    _gameRestart();
}

// Searches from the back, so the newest blocking message gives the reason, even if it is not the
// one in flight.
std::optional<std::string> GameNetworkClient::BlockingReason() const {
    const auto last = std::find_if(_scheduledMessages.rbegin(), _scheduledMessages.rend(),
                                   [](const ScheduledMessage& scheduled) { return scheduled.IsBlocking; });
    if (last == _scheduledMessages.rend()) return std::nullopt;
    return last->Message.GetFullMessageName();
}

// Needs a connection; both callers have checked for one.
std::string GameNetworkClient::DebugText(const RequestData& request) const {
    return fmt::format("client_id: WSC_{0} (current: {0}) \"req_id\"={1}: {2}", _connection->ID, request.Id,
                       request.Message);
}

void GameNetworkClient::ClearOnResponses() {
    _logger.Info("clearing on responses");
    _request.reset();
}

// ---- The connection

void GameNetworkClient::RecreateClient(const std::string& reason, Callback<> onConnectionCreatedOnce,
                                       Callback<> onServerDownOnce) {
    // The callbacks are stored before the old connection is closed. CloseConnection leaves them
    // alone, whereas StopCommunication would drop them.
    _onConnectionCreatedOnce = std::move(onConnectionCreatedOnce);
    _onServerDownOnce = std::move(onServerDownOnce);
    // An attempt still waiting for its time is replaced, so two calls in a row lead to one
    // connection.
    _delayedConnect.Stop();
    CloseConnection();
    Rise(WebSocketClientRecreateEventData{});
    Rise(MessageEventData{false, "recreate client"});
    // The queue is already empty when the senders hear of the loss, so a message they schedule in
    // response stays for the new connection.
    for (const ScheduledMessage& lost : std::exchange(_scheduledMessages, {})) lost.OnLost();
    if (Services::Core()->Dispatcher.IsAppShuttingDown()) return;

    _logger.Info("will create new connection, reason: " + reason);
    const double now = Now();
    const double lineDelay = DeviceInfo::IsProdBuild ? 0 : DelayMilliseconds / 1000.0;
    // Attempts keep one second apart: with the previous one at 10.0 and now at 10.3, 0.7 seconds
    // remain. The first attempt has nothing to wait for, and a longer line delay takes precedence.
    const double rest =
        std::max(lineDelay, _previousRecreateAt ? *_previousRecreateAt + ReconnectDelaySeconds - now : 0);
    _previousRecreateAt = now;
    if (rest > 0)
        Run(_delayedConnect, AfterRealSeconds(rest, [this, reason] { CreateConnection(reason); }));
    else
        CreateConnection(reason);
}

void GameNetworkClient::CreateConnection(const std::string& reason) {
    _previousRecreateAt = Now();  // or a late attempt that is refused would be followed by the next one at once
    // Without an address the attempt fails like any other.
    _connection = std::make_unique<WebSocketClient>(_thread, NetworkSettings().GetWebSocketsUrl().value_or(""), _logger,
                                                    _settings ? _settings->WebClientConfig : WebClientConfig{});
    _connection->Connect(Late(&GameNetworkClient::OnConnectionOpen), Late(&GameNetworkClient::OnConnectionClose),
                         Late(&GameNetworkClient::OnMessageFailure));
    // What arrives goes to the warehouse, which reads it in its next tick and then calls
    // OnNetworkResponse.
    Listen(_connection->OnDataReceived,
           [this](NetworkResponse& response) { _warehouse->OnNetworkDataReceived(std::move(response)); });
    _logger.Info(fmt::format("connection created (id:{})", _connection->ID));
    _logger.Info(fmt::format("recreating connection (id: {}) reason: {}", _connection->ID, reason));
}

void GameNetworkClient::CloseConnection() {
    _delayedSend.Stop();
    // The member is null before Close runs, so the client counts as unconnected from then on.
    if (_connection) std::exchange(_connection, nullptr)->Close();
    ClearOnResponses();
}

// The queue stays until the game asks for a new connection.
void GameNetworkClient::StopCommunication() {
    _delayedConnect.Stop();
    CloseConnection();
    _onConnectionCreatedOnce = _onServerDownOnce = nullptr;
}

void GameNetworkClient::OnConnectionOpen() {
    _logger.Info("connection open");
    // Taken out before it is called, so it runs once, and callbacks it may set for a further
    // connection are not wiped. It runs ahead of the messages that were waiting for the
    // connection.
    CallAndGoOn(_logger, std::exchange(_onConnectionCreatedOnce, nullptr));
    Rise(NetworkStatusEvent{Status::Connected});
    SendNext();
}

void GameNetworkClient::OnConnectionClose() {
    _logger.Info("connection closed, recreating client");
    OnError();
}

void GameNetworkClient::OnMessageFailure() {
    // Status 502 is taken as the server being down: the maintenance state is raised, and Restart
    // is not called.
    if (_connection->StatusCode() == BadGateway) return OnServerDown();
    _logger.Info("message failure, recreating client");
    OnError();
}

void GameNetworkClient::OnError() {
    Rise(MessageEventData{false, "error"});
    Rise(NetworkStatusEvent{Status::Error});
    // Closes the connection before Restart is called, and drops both one-time callbacks without
    // calling them.
    StopCommunication();
    _setup.Restart();
}

void GameNetworkClient::OnServerDown() {
    _logger.Info("message failure, server down");
    _connection.reset();
    Model::MaintenanceOn& maintenance = Data().MaintenanceOn;
    // No document from the server says this, so it is written into the root here and raised by
    // hand, again as a pointer that keeps the whole root alive.
    maintenance.Set(ServerDownSeconds);
    maintenance.IsServerDown = true;
    Rise(std::shared_ptr<const Model::MaintenanceOn>(_setup.Data, &maintenance));
    Rise(MessageEventData{false, "error"});
    Rise(NetworkStatusEvent{Status::ServerDown});
    std::exchange(_onServerDownOnce, nullptr)();
}

// Runs for pause and resume alike, but only a pause closes the connection; nothing here opens it
// again on resume.
void GameNetworkClient::OnAppPause(bool paused) {
    _ticksWithoutCheck = TicksWithoutCheckAfterPause;
    if (paused) StopCommunication();
}

}  // namespace Tessane
