// A roll from SendMessage to its callback, through the local server, beside the same bytes over a bare socket; and what
// the world does for one. Ten players have lived in that for a day, and all of it is saved.
#include "bench/Budget.h"
#include "bench/RunningFramework.h"
#include "bench/ServerDocuments.h"
#include "framework/net/connection/GameNetworkClient.h"
#include "game/model/Root.h"
#include "localserver/LocalServer.h"
#include "localserver/subjects/battle/Battles.h"
#include "localserver/world/SaveFiles.h"
#include "tests/support/engine/TemporaryFolder.h"

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sched.h>
#include <sys/socket.h>
#include <system_error>
#include <thread>
#include <unistd.h>

namespace Tessane {

namespace {

// One timed turn holds this many trips, so the figures for a single trip divide by it again. Both
// exchanges use the same count, which leaves their ratio untouched.
constexpr int TripsInATurn = 20;
constexpr double MostTimesPlainTcp = 4;  // a roll wakes three threads, the plain exchange two
constexpr double MostMillisecondsOfWorld = 0.1;

// For system calls that give a negative number and set errno on failure. The result passes
// through, so a descriptor can be checked inside an initializer.
int Checked(int result) {
    if (result < 0) throw std::system_error(errno, std::generic_category());
    return result;
}

// Holds this thread, and all that it starts, on one core. Otherwise the figure would tell how soon a sleeping core
// wakes.
class OneCore {
public:
    OneCore() {
        // The old mask is read before anything is changed. If a call here throws, the destructor
        // does not run, but then the mask has not been changed either.
        Checked(sched_getaffinity(0, sizeof _before, &_before));
        cpu_set_t one{};
        CPU_SET(Checked(sched_getcpu()), &one);
        Checked(sched_setaffinity(0, sizeof one, &one));
    }
    // The result goes unchecked, because an exception leaving a destructor would end the process.
    ~OneCore() { sched_setaffinity(0, sizeof _before, &_before); }

private:
    cpu_set_t _before{};
};

// Two blocking sockets, the answering one on a thread of its own.
class PlainExchange {
public:
    PlainExchange(std::string request, std::string answer) : _request(std::move(request)), _answer(std::move(answer)) {
        // Port 0 lets the kernel choose a free port. getsockname then writes the chosen one back
        // into this same structure, where connect reads it.
        sockaddr_in place{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
        auto* address = reinterpret_cast<sockaddr*>(&place);
        socklen_t size = sizeof place;
        const int listener = Checked(socket(AF_INET, SOCK_STREAM, 0));
        Checked(bind(listener, address, size));
        Checked(listen(listener, 1));
        Checked(getsockname(listener, address, &size));
        // The kernel completes the connection in the listener's queue, so one thread can connect
        // first and accept afterwards without blocking itself.
        Checked(connect(_client, address, size));
        const int server = Checked(accept(listener, nullptr, nullptr));
        close(listener);
        const int on = 1;
        // Without TCP_NODELAY, small segments could be held back until earlier ones are
        // acknowledged, and the wait would count as exchange time.
        for (const int end : {_client, server}) Checked(setsockopt(end, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on));

        _server = std::jthread([this, server] {
            // The copy of the request serves as a buffer of the right length. The loop ends when
            // Receive comes up short, which happens once the client end is closed.
            for (std::string request = _request; Receive(server, request) && Send(server, _answer);) {
            }
            close(server);
        });
    }
    // Closing the client end makes the server's recv return, and only then are the members
    // destroyed. Without it, the join in the jthread's destructor would wait forever.
    ~PlainExchange() { close(_client); }

    void Trip() {
        if (!Send(_client, _request) || !Receive(_client, _received)) throw std::runtime_error("the socket has failed");
    }

private:
    static bool Send(int end, const std::string& bytes) {
        // MSG_NOSIGNAL turns a broken connection into an error result instead of a SIGPIPE that
        // would kill the process.
        return send(end, bytes.data(), bytes.size(), MSG_NOSIGNAL) == std::ssize(bytes);
    }
    static bool Receive(int end, std::string& bytes) {
        // The string's size on entry says how much to wait for, as nothing in the stream marks
        // where a message ends. An error or an early end of the stream gives a smaller number and
        // so false.
        return recv(end, bytes.data(), bytes.size(), MSG_WAITALL) == std::ssize(bytes);
    }

    const std::string _request, _answer;
    // Copied for its length only; _answer must be declared before it.
    std::string _received = _answer;
    const int _client = Checked(socket(AF_INET, SOCK_STREAM, 0));
    // Declared last, so that it is destroyed and joined first, while the strings its thread reads
    // still exist.
    std::jthread _server;
};

// With ten players, who have been there for a day.
class LivedInWorld {
public:
    LivedInWorld() {
        for (int player = 0; player < 10; ++player) _world.AddPlayer(_now).IsConnected = true;
        // The end is fixed before the loop because _now itself moves, from a day ago up to the
        // present.
        for (const std::int64_t end = _now + Server::Day; _now < end; _now += 30) {
            _world.Advance(_now);
            _world.TakePushes();
        }
        // Looked up after the day has passed, so the battle is one that is still running at the
        // final _now.
        _battle = RunningBattle();
        _files.Save(_world);
    }

    const std::filesystem::path& DataFolder() const { return _folder.Path(); }

    void RollAndSave() {
        Server::Player& player = _world.Players.begin()->second;
        // Set anew before each roll, so that a thousand rolls in a row all start from the same
        // value.
        player.Wire["en"] = 100;
        const Server::Document answer = _world.Answer({{"task", "logged/battle/move"},
                                                       {"token", player.Token},
                                                       {"battle_id", _battle},
                                                       {"line", Server::PlayersLine},
                                                       {"multiplier", 1}},
                                                      _now);
        // A refusal would otherwise be timed as if it were a roll.
        if (!answer.contains("move")) throw std::runtime_error("the roll was refused");
        _files.Save(_world);
        _world.TakePushes();
    }

private:
    Server::BattleId RunningBattle() const {
        const Server::GuildId guild = _world.Players.begin()->second.Guild();
        // Takes the first league battle that has not ended and in which the first player's guild
        // has a side; 0 means there is none.
        for (const auto& [id, battle] : _world.State<Server::League>().Battles)
            if (battle.Kind == Server::BattleKind::League && battle.TeamOf(guild) && !battle.HasEnded()) return id;
        return 0;
    }

    const Engine::TemporaryFolder _folder;
    Server::SaveFiles _files{_folder.Path()};
    // Must stand before _world, which is built with it, just as _folder must stand before _files.
    std::int64_t _now = std::time(nullptr) - Server::Day;
    Server::World _world{Server::WithEvents(), {}, _now};
    Server::BattleId _battle = 0;
};

// Both exchanges send this message: the game as it is, the plain sockets as its JSON text.
NetworkMessage RollMessage() {
    LoggedMessage message("battle/move");
    message.Add("multiplier", 1);
    message.Add("line", 3);
    message.Add("battle_id", 9'300'000);
    message.Add("token", std::string(32, 't'));
    return message;
}

class GameExchange : public Owner {
public:
    GameExchange(const std::string& login, const std::string& answer, const std::filesystem::path& serverData)
        : _server({.World = Server::WithEvents(), .DataFolder = serverData}) {
        _server.Control("answer logged/battle/move " + answer);
        const auto root = std::make_shared<Velmora::Bridge::Root>();
        root->Update(login);
        _client.Initialize(_noLog, {.Data = root});
    }

    // Waits as the main loop does between two pictures.
    void Trip() {
        // Empty while the answer is awaited, then true or false. The check after the loop treats
        // empty, which means the deadline has passed, like a failure.
        std::optional<bool> succeeded;
        _client.SendMessage(RollMessage(), Late([&](bool success) { succeeded = success; }));
        const auto deadline = std::chrono::steady_clock::now() + std::chrono::seconds(10);
        Application& application = Application::Current();
        while (!succeeded && application.FrameAlarm.WaitUntil(deadline)) application.Step();
        if (succeeded != true) throw std::runtime_error("the roll has failed");
    }

private:
    std::shared_ptr<const ConnectionSettings> Settings() const {
        // A copy, so that pointing every server entry at the local server leaves the shared
        // settings alone.
        auto settings = std::make_shared<ConnectionSettings>(*ConnectionSettings::Get());
        for (auto& server : settings->Servers) server.WebService = _server.WebSocketUrl();
        return settings;
    }

    // Must stand before _client, whose initializer calls Settings() and so needs this server's
    // address.
    Server::LocalServer _server;
    const LoggerWrapper _noLog;
    GameNetworkClient _client{Settings(), {}};
};

template <class Exchange>
Turn TripsOf(Exchange& exchange) {
    // Holds the exchange by reference, so the exchange must outlive the turn.
    return {[&] {
        for (int trip = 0; trip < TripsInATurn; ++trip) exchange.Trip();
    }};
}

void RoundTripsOf20Rolls(benchmark::State& state) {
    // Comes first, since threads inherit the mask of the thread that starts them: those of the
    // framework, the server and the sockets all have to start after it.
    const OneCore oneCore;
    const RunningFramework framework;
    const ServerDocuments documents;
    const LivedInWorld world;
    GameExchange game(documents.Login, documents.Rolls.front(), world.DataFolder());
    PlainExchange plain(RollMessage().ToJson(), documents.Rolls.front());

    const std::vector<double> best = BestTimes(state, {TripsOf(game), TripsOf(plain)});
    ReportBudget(state, best[0] / best[1], MostTimesPlainTcp, "times a plain TCP exchange");
    // From milliseconds a turn to microseconds a trip: a best turn of 2 ms gives 2 * 1000 / 20 =
    // 100.
    state.counters["roll_us"] = best[0] * 1000 / TripsInATurn;
    state.counters["plain_us"] = best[1] * 1000 / TripsInATurn;
}
BENCHMARK(RoundTripsOf20Rolls)->Iterations(300)->UseManualTime()->Unit(benchmark::kMillisecond);

void RollAndSave(benchmark::State& state) {
    LivedInWorld world;
    const std::vector<double> best = BestTimes(state, {{[&] { world.RollAndSave(); }}});
    ReportBudget(state, best[0], MostMillisecondsOfWorld, "ms");
}
BENCHMARK(RollAndSave)->Iterations(1000)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace Tessane
