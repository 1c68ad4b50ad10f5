// The local server as its peers see it, byte by byte: nothing of the game's client takes part.
#include "localserver/LocalServer.h"

#include "localserver/world/Subject.h"
#include "tests/support/engine/TemporaryFolder.h"

#include <arpa/inet.h>
#include <boost/json.hpp>
#include <dlfcn.h>
#include <future>
#include <gmock/gmock.h>
#include <mutex>
#include <unistd.h>
#include <utime.h>

namespace {

std::timed_mutex busyDisk;  // whoever holds it keeps the disk busy
std::atomic<int> longWaits;

}  // namespace

// In place of the system's, since a test cannot slow down the disk.
extern "C" int fsync(int descriptor) {
    static const auto system = reinterpret_cast<decltype(&fsync)>(dlsym(RTLD_NEXT, "fsync"));
    if (const std::unique_lock turn(busyDisk, std::chrono::seconds(4)); !turn) ++longWaits;
    return system(descriptor);
}

namespace Server {
namespace {

using namespace testing;
using namespace std::chrono_literals;
using namespace std::string_literals;

class Peer {
public:
    explicit Peer(const LocalServer& server) {
        const timeval patience{10, 0};
        setsockopt(_socket, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
        const sockaddr_in address{AF_INET, htons(server.Port()), {htonl(INADDR_LOOPBACK)}, {}};
        EXPECT_EQ(connect(_socket, reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
    }
    Peer(const Peer&) = delete;
    ~Peer() { close(_socket); }

    // Answers the response's head and body.
    std::string Http(std::string_view line, std::string_view body = "", std::string_view headers = "") {
        Write(fmt::format("{} HTTP/1.1\r\nHost: here\r\n{}Content-Length: {}\r\n\r\n{}", line, headers, body.size(),
                          body));
        std::string head;
        while (!head.ends_with("\r\n\r\n")) head += Read(1);
        const auto length = head.find("Content-Length: ");
        return length == head.npos ? head : head + Read(std::stoul(head.substr(head.find(' ', length))));
    }

    std::string Upgrade(const std::string& headers = "") {
        return Http("GET /", "",
                    headers +
                        "Upgrade: websocket\r\nConnection: Upgrade\r\nSec-WebSocket-Version: 13\r\n"
                        "Sec-WebSocket-Key: AAAAAAAAAAAAAAAAAAAAAA==\r\n");
    }

    static constexpr char Text = '\x81', Binary = '\x82', Close = '\x88', Ping = '\x89', Pong = '\x8a';
    static constexpr char CompressedBinary = '\xc2';

    // Of less than 126 bytes. A mask of zeros leaves it as it is.
    void Send(const std::string& frame, char kind = Binary) {
        Write(std::string{kind, static_cast<char>(0x80 | frame.size()), 0, 0, 0, 0} + frame);
    }

    std::string Receive(char kind = Binary) {
        EXPECT_EQ(Read(1)[0], kind);
        const auto byte = [&] { return static_cast<unsigned char>(Read(1)[0]); };
        std::size_t size = byte();
        if (size == 126) {
            size = byte() << 8;
            size |= byte();
        }
        return Read(size);
    }

    std::string Ask(const std::string& request) {
        Send(request);
        return Receive();
    }

    // Nothing else has come when the server has read all that was sent.
    void ExpectNothing() {
        Send("?", Ping);
        EXPECT_EQ(Receive(Pong), "?");
    }

private:
    void Write(std::string_view bytes) {
        EXPECT_EQ(send(_socket, bytes.data(), bytes.size(), MSG_NOSIGNAL), std::ssize(bytes));
    }

    std::string Read(std::size_t size) {
        std::string bytes(size, 0);
        if (size && recv(_socket, bytes.data(), size, MSG_WAITALL) != std::ssize(bytes))
            throw std::runtime_error("the server has sent no more");
        return bytes;
    }

    const int _socket = socket(AF_INET, SOCK_STREAM, 0);
};

// Gifts are the only pushes.
WorldSettings WithQuietBattles() {
    WorldSettings settings = LoadWorldSettings();
    settings.LineSeconds = settings.ScoreSeconds = 100'000;
    settings.GiftSeconds = 180;
    return settings;
}

struct LocalServerTest : Test {
    void SetUp() override { ASSERT_THAT(Client.Upgrade(), StartsWith("HTTP/1.1 101")); }

    std::atomic<std::int64_t> Now = 1000;
    std::mutex LogMutex;
    std::string Log;
    Engine::TemporaryFolder Assets;
    LocalServer Local{{.Clock = [this] { return Now.load(); },
                       .Log =
                           [this](std::string_view line) {
                               const std::lock_guard lock(LogMutex);
                               Log += fmt::format("{}\n", line);
                           },
                       .World = WithQuietBattles(),
                       .AssetsFolder = Assets.Path()}};
    Peer Client{Local};
};

TEST_F(LocalServerTest, DropsWhatIsNoRequestAndLogsNoFrame) {
    for (const char* frame : {"", "secret", "[]", R"({"token":"secret"})", R"({"task":5})"}) Client.Send(frame);
    const std::string request = R"({"req_id":3,"token":"secret","task":"some/task"})";
    EXPECT_EQ(Client.Ask(request), R"({"req_id":3,"ts":1000})");
    Client.Send(R"({"req_id":4,"task":"as/text"})", Peer::Text);
    EXPECT_EQ(Client.Receive(Peer::Text), R"({"req_id":4,"ts":1000})");

    EXPECT_EQ(Local.Control("requests"), "some/task 3\nas/text 4\n");
    EXPECT_EQ(Local.Requests().at(0).Document, request);
    const std::lock_guard lock(LogMutex);
    EXPECT_THAT(Log, AllOf(HasSubstr("dropped a frame of 6 bytes"), HasSubstr("some/task, request 3, 48 bytes"),
                           Not(HasSubstr("secret"))));
}

TEST_F(LocalServerTest, ControlsPushToAll) {
    Peer other(Local);
    other.Upgrade();
    const std::pair<std::string, std::string> cases[] = {
        {"maintenance 60\n", R"({"maintenance_on":60})"},
        {R"(version 2 "b")", R"({"version_required":"2 \"b\""})"},
        {"push {}\0\n{broken \xff"s, "{}\0\n{broken \xff"s},
    };
    for (const auto& [control, frame] : cases) Local.Control(control);
    for (const auto& [control, frame] : cases)
        for (Peer* peer : {&Client, &other}) EXPECT_EQ(peer->Receive(), frame);
}

TEST_F(LocalServerTest, AnotherAnswerStandsInUntilItIsTakenBack) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({"b":1,"req_id":9,"a":2,"c":3})", R"({"req_id":1,"ts":1000,"b":1,"a":2,"c":3})"},
        {R"({"ts":5})", R"({"req_id":1,"ts":5})"},
        {"{}", R"({"req_id":1,"ts":1000})"},
        {"", R"({"req_id":1,"ts":1000,"staticdata_ts":"1","assets_ts":0})"},
    };
    for (const auto& [document, answer] : cases) {
        Local.Control("answer unlogged/nop "s + document);
        EXPECT_EQ(Client.Ask(R"({"req_id":1,"task":"unlogged/nop"})"), answer);
    }
}

TEST_F(LocalServerTest, TellsOfTheAssetsThatLieThereNow) {
    const auto list = Assets.Path() / "files_list.json";
    Engine::SaveFileSafely(list, R"({"50":[[1,50,"a.png","a"]],"75":[[1,75,"b.png","a"]]})", Assets.Path());
    const utimbuf times{1, 777};
    utime(list.c_str(), &times);

    EXPECT_THAT(Client.Ask(R"({"task":"unlogged/nop"})"), HasSubstr(R"("assets_ts":777)"));
    EXPECT_EQ(Client.Ask(R"({"task":"unlogged/getfilesinfo","quality":75})"),
              R"({"ts":1000,"files_list":[[1,75,"b.png","a"]]})");
    EXPECT_EQ(Client.Ask(R"({"task":"unlogged/getfilesinfo","quality":1})"), R"({"ts":1000,"files_list":[]})");
    EXPECT_THAT(Client.Ask(R"({"task":"unlogged/getstaticdata"})"),
                HasSubstr(R"("assets_url":")" + Local.HttpUrl() + R"(assets/")"));
}

TEST_F(LocalServerTest, ServesAssetsByPlainNamesOnlyUntilSwitchedOff) {
    for (const char* file : {"assets/a b.png", "assets/inner/c.png", "secret"})
        Engine::SaveFileSafely(Assets.Path() / file, "by\0tes"s, Assets.Path());
    Peer browser(Local);
    EXPECT_THAT(browser.Http("GET /assets/a%20b.png?v=1"), AllOf(StartsWith("HTTP/1.1 200"), EndsWith("\nby\0tes"s)));
    EXPECT_THAT(Local.AssetRequests(), ElementsAre("a%20b.png"));

    const std::string refused[] = {"",           "..",          "none.png",     "inner", "inner/c.png",
                                   "../secret",  "..%2Fsecret", "a%20b.png%00", "%",     std::string(300, 'a'),
                                   "/etc/passwd"};
    for (const std::string& name : refused)
        EXPECT_THAT(browser.Http("GET /assets/" + name), StartsWith("HTTP/1.1 404")) << name;

    Local.Control("assets off");
    EXPECT_THROW(browser.Http("GET /assets/a%20b.png"), std::runtime_error);
    Local.Control("assets on");
    EXPECT_THAT(Peer(Local).Http("GET /assets/a%20b.png"), StartsWith("HTTP/1.1 200"));
}

TEST_F(LocalServerTest, SilenceAnswersOnlyPings) {
    Local.Control("silence on");
    Client.Send(R"({"req_id":1,"task":"a"})");
    Client.ExpectNothing();
    EXPECT_THAT(Local.Requests(), SizeIs(1));
    Local.Control("silence off");
    EXPECT_EQ(Client.Ask(R"({"req_id":2,"task":"a"})"), R"({"req_id":2,"ts":1000})");
}

TEST_F(LocalServerTest, DropsBehindWhatWasSentAndRefusesUntilToldOtherwise) {
    for (const char* control : {"refuse 502", "push {}", "drop"}) Local.Control(control);
    EXPECT_EQ(Local.ConnectionCount(), 0u);
    EXPECT_EQ(Client.Receive(), "{}");
    Client.Receive(Peer::Close);

    EXPECT_THAT(Peer(Local).Upgrade(), StartsWith("HTTP/1.1 502"));
    EXPECT_THAT(Peer(Local).Http("POST /control", "refuse 0"), StartsWith("HTTP/1.1 200"));
    Peer again(Local);
    EXPECT_THAT(again.Upgrade(), StartsWith("HTTP/1.1 101"));
    EXPECT_EQ(Local.ConnectionCount(), 1u);
    EXPECT_EQ(Local.UpgradeCount(), 3u);
}

TEST_F(LocalServerTest, AwaitsThoseWhoHaveNotReadAllAndNobodyWhoIsGone) {
    const auto await = [this] { return std::async(std::launch::async, [this] { Local.AwaitReaders(); }); };
    Local.Control("push {}");
    std::future<void> awaiting = await();
    EXPECT_EQ(Client.Receive(), "{}");
    EXPECT_EQ(Client.Receive(Peer::Ping), "");
    EXPECT_EQ(awaiting.wait_for(0s), std::future_status::timeout);
    Client.Send("", Peer::Pong);
    EXPECT_EQ(awaiting.wait_for(10s), std::future_status::ready);

    awaiting = await();
    EXPECT_EQ(Client.Receive(Peer::Ping), "");
    Local.Control("drop");
    EXPECT_EQ(awaiting.wait_for(10s), std::future_status::ready);
}

TEST_F(LocalServerTest, AMistypedControlIsRefusedAndDoesNothing) {
    for (const char* control : {"", "dance", "silence", "drop it", "refuse", "refuse 101", "maintenance soon", "push",
                                "answer", "answer a [1]"}) {
        EXPECT_THROW(Local.Control(control), std::invalid_argument) << control;
        EXPECT_THAT(Peer(Local).Http("POST /control", control), StartsWith("HTTP/1.1 400")) << control;
    }
    EXPECT_EQ(Client.Ask(R"({"task":"a"})"), R"({"ts":1000})");
}

TEST_F(LocalServerTest, NoWebPageHasASay) {
    for (const std::string origin : {"Origin: http://shop.test\r\n", "origin: null\r\n"}) {
        EXPECT_THAT(Peer(Local).Http("POST /control", "drop", origin), HasSubstr("403"));
        EXPECT_THAT(Peer(Local).Upgrade(origin), HasSubstr("403"));
    }
}

TEST_F(LocalServerTest, AGiftReachesItsPlayerAlone) {
    Peer stranger(Local);
    stranger.Upgrade();
    const auto token = boost::json::parse(Client.Ask(R"({"task":"unlogged/createplayer"})")).at("login").at("token");
    const std::string request = fmt::format(R"({{"req_id":2,"token":{},"task":"logged/a"}})", serialize(token));
    Client.Ask(request);

    Now += 180;
    Local.CatchUp();
    Local.Control("push {}");
    EXPECT_THAT(Client.Receive(), StartsWith(R"({"ts":1180,"gifts":{"2":)"));
    EXPECT_EQ(Client.Receive(), "{}");
    EXPECT_EQ(stranger.Receive(), "{}");

    Now += 180;  // and without being asked to catch up
    EXPECT_THAT(Client.Receive(), StartsWith(R"({"ts":1360,"gifts":{"3":)"));

    Now += 180;  // one that is due goes before the answer: in its frame, unless the server's second came between
    std::string documents = Client.Ask(request);
    if (documents.find("req_id") == documents.npos) documents += "\0\n"s + Client.Receive();
    EXPECT_THAT(documents, AllOf(StartsWith(R"({"ts":1540,"gifts":{"4":)"), HasSubstr(R"("onids":[102,)"),
                                 EndsWith("}\0\n"s + R"({"req_id":2,"ts":1540})")));
    stranger.ExpectNothing();
}

bool Greet(World& world, std::string_view word, std::int64_t now) {
    if (word.empty()) return false;
    for (const auto& [id, player] : world.Players) world.Tell(id, {{word, player.IsConnected}}, now);
    return true;
}

const Registered greetings{{.Controls = {{"greet <word>", Greet}}}};

TEST_F(LocalServerTest, ASubjectBringsItsControlsAndPaths) {
    const auto token = boost::json::parse(Client.Ask(R"({"task":"unlogged/createplayer"})")).at("login").at("token");
    Client.Ask(fmt::format(R"({{"token":{},"task":"logged/a"}})", serialize(token)));
    Local.Control("greet hello");
    EXPECT_EQ(Client.Receive(), R"({"ts":1000,"hello":true})");
    EXPECT_THAT(Peer(Local).Http("POST /control", "greet"),
                AllOf(StartsWith("HTTP/1.1 400"), HasSubstr("greet <word>")));

    EXPECT_THAT(Peer(Local).Http("GET /messages/welcome%2Epng?a"), AllOf(StartsWith("HTTP/1.1 200"), HasSubstr("PNG")));
    for (const char* request : {"GET /messages/none.png", "GET /messages/..%2FWorld.json", "PUT /messages/welcome.png"})
        EXPECT_THAT(Peer(Local).Http(request), StartsWith("HTTP/1.1 404")) << request;
}

TEST_F(LocalServerTest, CompressesLongFramesForWhoeverAgrees) {
    Peer agreeing(Local);
    agreeing.Upgrade("Sec-WebSocket-Extensions: permessage-deflate\r\n");
    Local.Control("push " + std::string(2000, 'x'));
    EXPECT_THAT(agreeing.Receive(Peer::CompressedBinary), SizeIs(Lt(100u)));
    EXPECT_THAT(Client.Receive(), SizeIs(2000));
}

TEST(LocalServerHttpTest, AHandlerGoesFirstAndItsFaultCostsOneRequest) {
    const LocalServer server({.Http = [](const HttpRequest& request) -> std::optional<HttpResponse> {
        if (request.Method != "PUT") return std::nullopt;
        return HttpResponse{201, request.Target + request.Headers.at("x-name") + request.Body, "image/png"};
    }});
    EXPECT_THROW(Peer(server).Http("PUT /without/the/header"), std::runtime_error);

    Peer peer(server);
    EXPECT_THAT(peer.Http("PUT /a?b=", "body", "X-Name: Birch\r\n"),
                AllOf(StartsWith("HTTP/1.1 201"), HasSubstr("Content-Type: image/png"), EndsWith("/a?b=Birchbody")));
    EXPECT_THAT(peer.Http("GET /a"), StartsWith("HTTP/1.1 404"));
}

TEST(LocalServerDataTest, ATokenOutlivesItsServer) {
    const Engine::TemporaryFolder folder;
    const auto askNewServer = [&](const std::string& request) {
        const LocalServer server({.DataFolder = folder.Path()});
        Peer peer(server);
        peer.Upgrade();
        return boost::json::parse(peer.Ask(request));
    };
    const auto login = askNewServer(R"({"task":"unlogged/createplayer"})").at("login");
    const auto request = fmt::format(R"({{"token":{},"task":"logged/player/void"}})", serialize(login.at("token")));
    EXPECT_EQ(askNewServer(request).at("player").at("id"), login.at("id"));
}

TEST(LocalServerDataTest, NobodyIsMadeWhoCannotBeSaved) {
    const Engine::TemporaryFolder folder;
    folder.Write("localserver", "a file where the server's folder should be");
    const LocalServer server({.DataFolder = folder.Path()});
    Peer peer(server);
    peer.Upgrade();
    EXPECT_THAT(peer.Ask(R"({"task":"unlogged/createplayer","lang":"de"})"),
                AllOf(HasSubstr(R"("ysmg":"Der Server)"), Not(HasSubstr("token"))));
    remove(folder.Path() / "localserver");
    EXPECT_THAT(peer.Ask(R"({"task":"unlogged/createplayer"})"), HasSubstr(R"("login":{"id":1001,)"))
        << "the first has left nothing behind";
}

TEST(LocalServerDataTest, ANewPlayerDoesNotWaitForABusyDisk) {
    const Engine::TemporaryFolder folder;
    const LocalServer server({.DataFolder = folder.Path()});
    Peer peer(server);
    peer.Upgrade();
    peer.Ask(R"({"task":"unlogged/nop"})");  // the first change of all does wait
    const std::lock_guard busy(busyDisk);
    EXPECT_THAT(peer.Ask(R"({"task":"unlogged/createplayer"})"), HasSubstr("token"));
    EXPECT_EQ(longWaits, 0) << "the client would have left, and asked for another player";
}

TEST(LocalServerPortTest, TakesTheNextFreePortAndItsOwnAgainAfterARestart) {
    std::optional<LocalServer> first(std::in_place);
    const std::uint16_t port = first->Port();
    EXPECT_GT(LocalServer({.Port = port}).Port(), port);

    Peer peer(*first);
    peer.Upgrade();
    first.reset();
    EXPECT_THROW(peer.Receive(), std::runtime_error);
    EXPECT_EQ(LocalServer({.Port = port}).Port(), port);

    constexpr std::uint16_t last = 65535;
    EXPECT_THAT(([] { LocalServer({.Port = last}), LocalServer({.Port = last}); }),
                ThrowsMessage<std::runtime_error>(HasSubstr("port 65535")));
}

}  // namespace
}  // namespace Server
