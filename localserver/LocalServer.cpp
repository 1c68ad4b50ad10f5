#include "localserver/LocalServer.h"

#include "localserver/wire/Listener.h"
#include "localserver/world/SaveFiles.h"
#include "localserver/world/Subject.h"

#include <boost/json.hpp>
#include <ctime>
#include <deque>
#include <fmt/format.h>

namespace Server {

namespace {

constexpr std::size_t RequestsKept = 10'000;
constexpr std::string_view AssetsPath = "/assets/";
constexpr std::string_view DocumentSeparator("\0\n", 2);

std::string ControlUsage() {
    std::string usage =
        "The controls: silence on|off, mute <task>, drop, refuse <400 to 599>|0, maintenance <seconds>, version "
        "<text>,\n"
        "push <document>, answer <task> [<JSON object>], assets on|off, requests";
    for (const Subject& subject : Subjects())
        for (const Control& control : subject.Controls) usage += fmt::format(", {}", control.Usage);
    return usage + '\n';
}

// The first word and the rest, both without the white space around them.
std::pair<std::string_view, std::string_view> SplitOffWord(std::string_view text) {
    constexpr std::string_view Space = " \t\r\n";
    const auto trim = [&](std::string_view part) {
        part.remove_prefix(std::min(part.find_first_not_of(Space), part.size()));
        return part.substr(0, part.find_last_not_of(Space) + 1);
    };
    text = trim(text);
    const std::size_t end = std::min(text.find_first_of(Space), text.size());
    return {text.substr(0, end), trim(text.substr(end))};
}

template <class T>
void Remember(std::deque<T>& latest, T request) {
    if (latest.size() == RequestsKept) latest.pop_front();
    latest.push_back(std::move(request));
}

std::optional<std::string> AssetAskedBy(const HttpRequest& request) {
    if (request.Method != "GET" || !request.Target.starts_with(AssetsPath)) return std::nullopt;
    return request.Path().substr(AssetsPath.size());
}

// An answer given by a control. It is written out once, since benchmarks ask for it again and again.
class FixedAnswer {
public:
    explicit FixedAnswer(Document document) : _hasTime(document.contains("ts")) {
        document.stable_erase("req_id");
        if (!document.empty()) _rest = serialize(document).substr(1);
    }

    std::string To(const Document& request, std::int64_t now) const {
        Document head = EmptyAnswerTo(request, now);
        if (_hasTime) head.stable_erase("ts");
        if (head.empty()) return '{' + _rest;
        std::string text = serialize(head);
        if (_rest.empty()) return text;
        text.back() = ',';
        return text += _rest;
    }

private:
    bool _hasTime;
    std::string _rest;  // all behind the opening brace, if there are members
};

}  // namespace

// Joins the listener to the world, with the controls in between. All of it lives on the listener's thread.
class LocalServer::Inside final : Listener::Events {
public:
    explicit Inside(ServerOptions options)
        : _options(std::move(options)),
          _saveFiles(_options.DataFolder),
          _world(_options.World, _saveFiles.Load(), Now()),
          _listener(_options.Port, *this) {
        _listener.Run([this] {
            _world.Assets = {_options.AssetsFolder, AssetsUrl()};
            _world.Url = fmt::format("http://127.0.0.1:{}", Port());
            _world.OwnFolder = _saveFiles.Folder;
        });
    }

    std::uint16_t Port() const { return _listener.Port(); }
    std::string AssetsUrl() const { return fmt::format("http://127.0.0.1:{}{}", Port(), AssetsPath); }

    // The only way in for other threads.
    template <class Function>
    auto Ask(Function function) {
        decltype(function()) result{};
        _listener.Run([&] { result = function(); });
        return result;
    }

    // Gives what the control has to tell, or none when the command is no control.
    std::optional<std::string> Control(std::string_view command) {
        const auto [name, argument] = SplitOffWord(command);
        const auto number = ParseNumber(argument);
        if (name == "requests" && argument.empty()) return ListRequests();

        if (name == "silence" && (argument == "on" || argument == "off"))
            _isSilent = argument == "on";
        else if (name == "mute" && !argument.empty())
            _mutedTask = argument;
        else if (name == "assets" && (argument == "on" || argument == "off"))
            _servesAssets = argument == "on";
        else if (name == "drop" && argument.empty())
            while (!Clients.empty()) _listener.Close(Clients.begin()->first);
        else if (name == "refuse" && number && (*number == 0 || (*number >= 400 && *number <= 599)))
            _refusal = static_cast<int>(*number);
        else if (name == "maintenance" && number)
            BeginMaintenance(*number);
        else if (name == "version")
            SendToAll(serialize(Document{{"version_required", argument}}));
        else if (name == "push" && !argument.empty())
            SendToAll(std::string(argument));
        else if (!(name == "answer" ? FixAnswer(argument) : ControlWorld(name, argument)))
            return std::nullopt;
        Log("control {}", name);
        return "";
    }

    void CatchUp() {
        _listener.Run([this] {
            Advance();
            Send();
        });
    }

    void AwaitReaders() { _listener.AwaitReaders(); }

    struct Client {
        PlayerId Player = 0;  // whose token it has shown last
        std::string Frame;    // the documents that go out next, together
    };
    std::map<ConnectionId, Client> Clients;
    std::deque<ReceivedRequest> Requests;
    std::deque<std::string> AssetRequests;
    std::size_t UpgradeCount = 0;

private:
    HttpResponse OnHttp(const HttpRequest& request) override {
        const auto asset = AssetAskedBy(request);
        if (asset) Remember(AssetRequests, *asset);
        if (_options.Http)
            if (auto response = _options.Http(request)) return std::move(*response);
        if (asset) return ServeAsset(*asset);
        if (auto response = AskWorld(request)) return std::move(*response);
        if (request.Target != "/control") return NotFound();
        const auto told = Control(request.Body);
        return told ? HttpResponse{200, *told} : HttpResponse{400, ControlUsage()};
    }

    std::optional<HttpResponse> AskWorld(const HttpRequest& request) {
        const std::string asked = request.Path();
        for (const Subject& subject : Subjects())
            for (const HttpPath& path : subject.Paths) {
                if (path.Method != request.Method || !asked.starts_with(path.Start)) continue;
                HttpResponse response = path.Answer({_world, request, asked.substr(path.Start.size()), Now()});
                GatherPushes();
                Save();
                Send();
                return response;
            }
        return std::nullopt;
    }

    bool ControlWorld(std::string_view name, std::string_view argument) {
        for (const Subject& subject : Subjects())
            for (const Server::Control& control : subject.Controls) {
                if (SplitOffWord(control.Usage).first != name) continue;
                _world.Advance(Now());
                const bool isDone = control.Perform(_world, argument, Now());
                GatherPushes();
                Save();
                Send();
                return isDone;
            }
        return false;
    }

    HttpResponse ServeAsset(const std::string& name) const {
        if (!_servesAssets) return {.Delivery = Delivery::HangUp};
        auto file = ReadServedFile(_world.Assets.Folder / "assets", name);
        Log("asset {}{}", name, file ? "" : ", not found");
        return file ? HttpResponse{200, std::move(*file), "application/octet-stream"} : NotFound();
    }

    int OnUpgrade(ConnectionId connection) override {
        ++UpgradeCount;
        if (!_refusal) Clients[connection] = {};
        Log("connection {} {}", connection, _refusal ? "refused" : "open");
        return _refusal;
    }

    void OnClosed(ConnectionId connection) override {
        Clients.erase(connection);
        MarkConnectedPlayers();
        Save();
        Log("connection {} closed", connection);
    }

    // The log never shows a frame: it holds the player's token.
    void OnFrame(ConnectionId connection, std::string_view frame) override {
        const auto request = ParseDocument(frame);
        const std::string_view task = request ? TextIn(*request, "task") : "";
        if (task.empty()) return Log("dropped a frame of {} bytes: no JSON object with a task", frame.size());

        const std::int64_t id = NumberIn(*request, "req_id");
        Log("{}, request {}, {} bytes{}", task, id, frame.size(), _isSilent ? ", not answered" : "");
        Remember(Requests, {std::string(task), id, std::string(frame)});
        if (!_isSilent) Answer(Clients.at(connection), task, *request);
    }

    void OnSecond() override {
        if (!_options.AdvancesByItself) return;
        Advance();
        Send();
    }

    void Advance() {
        _advancedTo = Now();
        _world.Advance(_advancedTo);
        GatherPushes();
        const auto hears = [](const auto& client) { return !client.second.Frame.empty(); };
        if (std::ranges::any_of(Clients, hears)) Save();  // what nobody has heard of can be played again
    }

    void OnFault(std::string_view what) override { Log("fault: {}", what); }

    void Answer(Client& client, std::string_view task, Document request) {
        const std::int64_t now = Now();
        // This comes before the sender is known by the request: a login brings the whole state anyway. Rolls follow
        // each other fast, and hardly anything falls due within one second.
        if (now != _advancedTo || !_options.AdvancesByItself) Advance();
        if (const Player* sender = _world.SenderOf(request)) client.Player = sender->Id();
        // These requests carry no token, and yet the name that they ask for may be the player's own.
        if (client.Player != 0 && task.starts_with("unlogged/"))
            request.emplace("token", _world.Players.at(client.Player).Token);
        MarkConnectedPlayers();

        const auto fixed = _fixedAnswers.find(task);
        const bool isFixed = fixed != _fixedAnswers.end();
        const std::string answer = isFixed ? fixed->second.To(request, now) : AnswerOfWorld(task, request, now);
        if (task == _mutedTask)
            _mutedTask.clear();
        else
            Gather(client, answer);
        GatherPushes();
        Send();
    }

    std::string AnswerOfWorld(std::string_view task, const Document& request, std::int64_t now) {
        Document answer = _world.Answer(request, now);
        if (!Save() && task == "unlogged/createplayer") {  // the client would keep a token that is soon forgotten
            _world.Players.erase(NumberIn(DocumentIn(answer, "login"), "id"));
            answer = EmptyAnswerTo(request, now);
            Refuse(answer, "The server cannot save a new player.");
            _world.Translate(answer, TextIn(request, "lang"));
        }
        return serialize(answer);
    }

    void MarkConnectedPlayers() {
        std::set<PlayerId> connected;
        for (const auto& [connection, client] : Clients) connected.insert(client.Player);
        for (auto& [id, player] : _world.Players) {
            const bool isConnected = connected.contains(id);
            if (player.IsConnected != isConnected) player.Own.Number(LastSeen) = Now();
            player.IsConnected = isConnected;
        }
    }

    static void Gather(Client& client, std::string_view document) {
        if (!client.Frame.empty()) client.Frame += DocumentSeparator;
        client.Frame += document;
    }

    void GatherPushes() {
        for (const Push& push : _world.TakePushes())
            for (auto& [connection, client] : Clients)
                if (client.Player == push.To) Gather(client, push.Text);
    }

    // Call it before anything that has changed is sent, so that no client knows more than the next server.
    bool Save() {
        try {
            _saveFiles.Save(_world);
            return true;
        } catch (const std::system_error& error) {
            Log("cannot save the game: {}", error.what());
            return false;
        }
    }

    void Send() {
        for (auto& [connection, client] : Clients)
            if (!client.Frame.empty()) _listener.Send(connection, std::exchange(client.Frame, {}));
    }

    void SendToAll(const std::string& frame) {
        for (const auto& [connection, client] : Clients) _listener.Send(connection, frame);
    }

    void BeginMaintenance(std::int64_t seconds) {
        _world.MaintenanceEnd = Now() + std::clamp<std::int64_t>(seconds, 0, 365 * Day);
        SendToAll(serialize(Document{{"maintenance_on", seconds}}));
    }

    bool FixAnswer(std::string_view argument) {
        const auto [task, text] = SplitOffWord(argument);
        auto document = ParseDocument(text);
        if (task.empty() || (!text.empty() && !document)) return false;
        _fixedAnswers.erase(std::string(task));
        if (document) _fixedAnswers.emplace(task, std::move(*document));
        return true;
    }

    std::string ListRequests() const {
        std::string list;
        for (const ReceivedRequest& request : Requests) list += fmt::format("{} {}\n", request.Task, request.Id);
        return list;
    }

    std::int64_t Now() const { return _options.Clock ? _options.Clock() : std::time(nullptr); }

    template <class... Values>
    void Log(fmt::format_string<Values...> format, Values&&... values) const {
        if (_options.Log) _options.Log(fmt::format(format, std::forward<Values>(values)...));
    }

    const ServerOptions _options;
    SaveFiles _saveFiles;
    World _world;
    std::map<std::string, FixedAnswer, std::less<>> _fixedAnswers;  // by task
    std::int64_t _advancedTo = 0;
    bool _isSilent = false;
    std::string _mutedTask;  // the next one gets no answer
    bool _servesAssets = true;
    int _refusal = 0;
    Listener _listener;  // the last: its thread uses all the others
};

LocalServer::LocalServer(ServerOptions options) : _inside(std::make_unique<Inside>(std::move(options))) {}
LocalServer::~LocalServer() = default;

std::uint16_t LocalServer::Port() const { return _inside->Port(); }
std::string LocalServer::WebSocketUrl() const { return fmt::format("ws://127.0.0.1:{}/", Port()); }
std::string LocalServer::HttpUrl() const { return fmt::format("http://127.0.0.1:{}/", Port()); }
std::string LocalServer::AssetsUrl() const { return _inside->AssetsUrl(); }

std::string LocalServer::Control(std::string_view command) {
    const auto told = _inside->Ask([&] { return _inside->Control(command); });
    if (!told) throw std::invalid_argument(ControlUsage());
    return *told;
}

void LocalServer::CatchUp() { _inside->CatchUp(); }
void LocalServer::AwaitReaders() { _inside->AwaitReaders(); }

std::vector<ReceivedRequest> LocalServer::Requests() const {
    return _inside->Ask([&] { return std::vector(_inside->Requests.begin(), _inside->Requests.end()); });
}

std::int64_t LocalServer::LastRequestId() const {
    return _inside->Ask([&] { return _inside->Requests.empty() ? 0 : _inside->Requests.back().Id; });
}

std::vector<std::string> LocalServer::AssetRequests() const {
    return _inside->Ask([&] { return std::vector(_inside->AssetRequests.begin(), _inside->AssetRequests.end()); });
}

std::size_t LocalServer::ConnectionCount() const {
    return _inside->Ask([&] { return _inside->Clients.size(); });
}

std::size_t LocalServer::UpgradeCount() const {
    return _inside->Ask([&] { return _inside->UpgradeCount; });
}

}  // namespace Server
