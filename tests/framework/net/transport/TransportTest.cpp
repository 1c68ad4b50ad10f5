#include "framework/net/transport/MaskSecrets.h"
#include "framework/net/transport/ServerAddress.h"
#include "framework/net/transport/WebSocketClient.h"
#include "localserver/LocalServer.h"
#include "tests/framework/net/transport/ScriptedPeer.h"
#include "tests/support/framework/DeadPort.h"
#include "tests/support/framework/FrameworkTest.h"
#include "tests/support/framework/RecordingLogger.h"

#include <ctime>
#include <dlfcn.h>
#include <malloc.h>
#include <netdb.h>

namespace {

// A name with two addresses, of which the first is that of a DeadPort.
constexpr const char* TwoAddresses = "two-addresses.test";
std::atomic<std::uint16_t> deadPortOfTwoAddresses;

}  // namespace

// In place of the system's, since a test cannot give a name to an address.
extern "C" int getaddrinfo(const char* name, const char* service, const addrinfo* hints, addrinfo** found) {
    static const auto system = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    if (!name || std::string_view(name) != TwoAddresses) return system(name, service, hints, found);
    const std::string dead = std::to_string(deadPortOfTwoAddresses);
    const int error = system("127.0.0.1", dead.c_str(), hints, found);
    return error ? error : system("127.0.0.1", service, hints, &(*found)->ai_next);
}

namespace Tessane {
namespace {

using namespace std::literals;
using namespace testing;
using Clock = std::chrono::steady_clock;
using Line = ScriptedPeer::Line;

TEST(MaskSecretsTest, HidesTheSecretsAndNothingElse) {
    const std::pair<std::string, std::string> cases[] = {
        {R"({"token":"a","x":{"fb_tkn":"b"},"ntoken":7})", R"({"token":"***","x":{"fb_tkn":"***"},"ntoken":"***"})"},
        {R"({"google_id":"a","apple_id":"b"})", R"({"google_id":"***","apple_id":"***"})"},
        {R"({"receipt":"{\"a\":1}","signature":"b"})", R"({"receipt":"***","signature":"***"})"},
        {"{\"token\" \n: \"a b\" ,\"x\":1}", "{\"token\" \n:\"***\",\"x\":1}"},
        {R"({"token":"a\",b}\\","x":1})", R"({"token":"***","x":1})"},
        {R"({"t\u006Fke\u006e":"a"})", R"({"t\u006Fke\u006e":"***"})"},
        {R"({"token":{"a":["]",2]},"x":1})", R"({"token":"***","x":1})"},
        {R"(ame":"odd quotes,"token":"cut of\)", R"(ame":"odd quotes,"token":"***")"},
    };
    for (const auto& [text, masked] : cases) EXPECT_EQ(MaskSecrets(text), masked);
    for (const char* text :
         {R"({"tkn_n":1,"tokens":2,"mytoken":3,"a":"token","b":"say \"token\": x"})", ":", "\":", ""})
        EXPECT_EQ(MaskSecrets(text), text);
}

TEST(NetworkResponseTest, OfTooManyDocumentsInAFrameTheFirstAreTaken) {
    RecordingLogger logger;
    std::string frame;
    for (int i = 0; i < 10'001; ++i) frame += "{}\0\n"sv;
    EXPECT_THAT(ParseFrame(frame, logger).DataUpdates, SizeIs(10'000));
    EXPECT_THAT(logger.Lines(), ElementsAre(HasSubstr("10001 documents")));
}

TEST(ServerAddressTest, ReadsWebSocketAddressesOnly) {
    EXPECT_EQ(ParseServerAddress("ws://a.b:81/c?d#e"), (ServerAddress{false, "a.b:81", "a.b", 81, "/c?d"}));
    EXPECT_EQ(ParseServerAddress("WSS://a.b?d"), (ServerAddress{true, "a.b", "a.b", 443, "/?d"}));
    EXPECT_EQ(ParseServerAddress("ws://[::1]"), (ServerAddress{false, "[::1]", "::1", 80, "/"}));
    for (const char* url : {"", "a.b", "http://a/", "ws://", "ws://a:70000", "ws://a:8x", "ws://u@a", "ws://a/\r\nb"})
        EXPECT_FALSE(ParseServerAddress(url)) << url;
}

// Time is real here: the connection's limits are those of the network thread.
class TransportTest : public FrameworkTest {
protected:
    void Connect(const std::string& url) {
        _story.clear();
        _client.emplace(*_thread, url, _logger, _config);
        _owner.Listen(_client->OnDataReceived, [this](NetworkResponse& response) {
            for (const Document& document : response.DataUpdates)
                _story.push_back(document.Root()["a"].As<std::string>());
        });
        const auto note = [this](const char* what) {
            return _owner.Late([this, what] {
                _story.push_back(what);
                _inCallback();
            });
        };
        _client->Connect(note("open"), note("close"), note("error"));
    }

    bool Await(const std::function<bool()>& condition, Clock::duration limit = 10s) {
        for (const auto end = Clock::now() + limit; !condition(); Step()) {
            if (Clock::now() > end) return false;
            _application->FrameAlarm.WaitUntil(Clock::now() + 10ms);
        }
        return true;
    }
    std::vector<std::string> Story(std::size_t length, Clock::duration limit = 10s) {
        Await([&] { return _story.size() >= length; }, limit);
        return _story;
    }

    RecordingLogger _logger;
    WebClientConfig _config;
    std::optional<NetworkThread> _thread{std::in_place};
    std::optional<WebSocketClient> _client;
    std::vector<std::string> _story;  // the callbacks, and the "a" of each document
    std::function<void()> _inCallback = [] {};
};

TEST_F(TransportTest, QueuesUntilOpenAndCompressesFrom256Bytes) {
    std::string noise;
    for (unsigned i = 1; noise.size() < 50000; i = i * 1664525 + 1013904223) noise += std::to_string(i);
    std::string request;
    std::vector<std::string> frames;
    ScriptedPeer peer([&](Line& line) {
        request = line.Upgrade();
        for (ScriptedPeer::Frame frame; frame.Opcode != ScriptedPeer::Close;)
            if (frame = line.ReadFrame(); frame.Opcode != ScriptedPeer::Ping)
                frames.push_back(fmt::format("{}{} {}", frame.Opcode, frame.IsFinal ? "" : "+",
                                             frame.IsCompressed ? "deflated" : frame.Payload));
    });
    _inCallback = [&] { _client->SendMessage(R"({"token":"secret"})"); };
    Connect(peer.Url());
    EXPECT_TRUE(_client->SendMessage("text", FrameKind::Text));
    for (const std::string& bytes : {std::string(255, 'x'), std::string(256, 'x'), noise}) _client->SendMessage(bytes);
    EXPECT_FALSE(_client->SendMessage(""));
    _client->Connect({}, {}, {});
    EXPECT_THAT(Story(1), ElementsAre("open"));
    _client->Close();
    EXPECT_FALSE(_client->SendMessage("late"));

    ASSERT_TRUE(Await([&] { return peer.Played == 1; }));
    EXPECT_THAT(request,
                AllOf(StartsWith("GET /game?v=1 "), HasSubstr("permessage-deflate"), Not(HasSubstr("takeover"))));
    EXPECT_THAT(frames, ElementsAre(R"(2 {"token":"secret"})", "1 text", "2 " + std::string(255, 'x'), "2 deflated",
                                    "2 deflated", "8 \x03\xE8"));
    EXPECT_THAT(_logger.Lines(),
                IsSupersetOf({"Info: [WSC_1] sending binary message to " + peer.Url() + R"(: {"token":"***"})",
                              "Info: [WSC_1] skipping connect request, state: Connecting, is opened: False"s}));
}

TEST_F(TransportTest, RaisesTheGoodDocumentsOfEachFrameInOrder) {
    ScriptedPeer peer([](Line& line) {
        line.Upgrade();
        line.Write(
            ScriptedPeer::FrameOf(ScriptedPeer::Text, "{\"a\":\"ä\",\"token\":\"secret\"}\0\n\0\n{\"a\":2}\0\n"sv));
        line.Write(ScriptedPeer::FrameOf(
            ScriptedPeer::Binary, "{\"a\":3}\0\n{\"ntoken\":\"secret\0\nnull\0\n[]\0\n \0\n{\"a\":\"4\xFF\"}"sv));
        line.Write(ScriptedPeer::FrameOf(ScriptedPeer::Close,
                                         "\x03\xE9"
                                         "bye"));
        line.ReadFrame();
    });
    Connect(peer.Url());
    EXPECT_THAT(Story(6), ElementsAre("open", "ä", "2", "3", "4|", "close"));
    EXPECT_FALSE(_client->IsConnected());
    const auto log = _logger.Lines();
    EXPECT_THAT(log, Each(Not(HasSubstr("secret"))));
    EXPECT_THAT(log, Contains(EndsWith("text data (length: 39 count: 2): {\"a\":\"ä\",\"token\":\"***\"}\n{\"a\":2}")));
    EXPECT_THAT(log, Contains(AllOf(StartsWith("Error: [WSC_1] error parsing json"), EndsWith(R"({"ntoken":"***")"))));
    EXPECT_THAT(log, Contains(StartsWith("Error: [WSC_1] cannot parse data | ")).Times(3));
    EXPECT_THAT(log, Contains(EndsWith("on closed - code: 1001 message: bye")));
}

TEST_F(TransportTest, WhatArrivesRingsTheAlarmButDoesNothingOnceClosed) {
    Server::LocalServer server;
    Connect(server.WebSocketUrl());
    ASSERT_TRUE(_application->FrameAlarm.WaitUntil(Clock::now() + 10s));
    while (server.ConnectionCount() == 0) std::this_thread::sleep_for(1ms);
    server.Control(R"(push {"a":1})");
    while (Core().Dispatcher.QueuedActionsCount() < 3)
        ASSERT_TRUE(_application->FrameAlarm.WaitUntil(Clock::now() + 10s));
    _client->Close();
    EXPECT_TRUE(Await([&] { return server.ConnectionCount() == 0; }));
    Step();
    EXPECT_THAT(_story, IsEmpty());
}

TEST_F(TransportTest, AnAnswerIsFinalAndSilenceIsTriedAgain) {
    Server::LocalServer server;
    server.Control("refuse 502");
    Connect(server.WebSocketUrl());
    EXPECT_THAT(Story(1), ElementsAre("error"));
    EXPECT_EQ(_client->StatusCode(), 502);
    EXPECT_EQ(server.UpgradeCount(), 1u);

    ScriptedPeer mute(&Line::ReadToEnd);
    _config.TimeoutSec = 1;
    Connect(mute.Url());
    EXPECT_THAT(Story(1, 4s), ElementsAre("error"));
    EXPECT_EQ(_client->StatusCode(), 0);
    EXPECT_EQ(mute.Accepted, 2);
}

TEST_F(TransportTest, TheStatusCountsOnceTheHeadersAreRead) {
    const struct {
        std::string Rest;
        bool HangsUp;
        int Status, Attempts;
    } cases[] = {{"\r\ncut o", true, 502, 1}, {"\r\nstands st", false, 502, 1}, {"Server: cut o", true, 0, 2}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.Rest);
        ScriptedPeer peer([&](Line& line) {
            for (std::string request; !request.ends_with("\r\n\r\n");) request += line.Read(1);
            line.Write("HTTP/1.1 502 Bad Gateway\r\nContent-Length: 100\r\n");
            std::this_thread::sleep_for(10ms);
            line.Write(c.Rest);
            if (!c.HangsUp) line.ReadToEnd();
        });
        Connect(peer.Url());
        EXPECT_THAT(Story(1, 4s), ElementsAre("error"));
        EXPECT_EQ(_client->StatusCode(), c.Status);
        EXPECT_EQ(peer.Accepted, c.Attempts);
    }
}

TEST_F(TransportTest, ADeadPortTimesOutAndNeverHoldsUpTheEnd) {
    const DeadPort port;
    _config.ConnectionTimeoutSec = 1;
    auto start = Clock::now();
    Connect(port.WebSocketUrl());
    EXPECT_THAT(Story(1), ElementsAre("error"));
    EXPECT_GE(Clock::now() - start, 2s) << "two attempts";

    _config.ConnectionTimeoutSec = 20;
    Connect(port.WebSocketUrl());
    EXPECT_THAT(Story(1, 50ms), IsEmpty());
    start = Clock::now();
    _client.reset();
    _thread.reset();
    EXPECT_LT(Clock::now() - start, 1s);
}

TEST_F(TransportTest, ANameWhoseFirstAddressSwallowsAllIsReachedAtTheSecond) {
    _config.ConnectionTimeoutSec = 2;
    const DeadPort dead;
    const Server::LocalServer server;
    deadPortOfTwoAddresses = dead.Port();
    Connect(fmt::format("ws://{}:{}/", TwoAddresses, server.Port()));
    EXPECT_THAT(Story(1), ElementsAre("open"));
}

TEST_F(TransportTest, AMessageMayBeLong) {
    _config.CloseAfterNoMessageSec = 60;  // the server is silent while it makes it
    Server::LocalServer server;
    Connect(server.WebSocketUrl());
    ASSERT_THAT(Story(1), ElementsAre("open"));
    server.Control(fmt::format(R"(push {{"long": "{}", "a": "end"}})", std::string(17 << 20, 'x')));
    EXPECT_THAT(Story(2, 60s), ElementsAre("open", "end"));

    mallopt(M_MMAP_THRESHOLD, 1 << 17);  // a large block costs a call of the system, however often one is needed
    ScriptedPeer inPieces([](Line& line) {
        line.Upgrade();
        std::string frames = "\x02\x0C{\"a\":1,\"b\":\""s;
        for (int piece = 0; piece < 50000; ++piece) frames += "\x00\x14"s + std::string(20, 'x');
        line.Write(frames + "\x80\x02\"}"s);
        line.ReadToEnd();
    });
    const std::clock_t start = std::clock();  // of the processor's time, which a busy machine does not stretch
    Connect(inPieces.Url());
    EXPECT_THAT(Story(2, 60s), ElementsAre("open", "1"));
    EXPECT_LT((std::clock() - start) / CLOCKS_PER_SEC, 8);
    _client->Close();  // the peer waits for it
}

TEST_F(TransportTest, AMessageBeyondAllMeasureIsRefusedAndALongOneLoggedInPart) {
    ScriptedPeer peer([](Line& line) {
        line.Upgrade();
        std::string text = R"({"a":"ä","long":")";
        while (text.size() < 1'000'000) text += "ä";
        line.Write(ScriptedPeer::FrameOf(ScriptedPeer::Text, text + "\"}"));
        line.Write(ScriptedPeer::FrameOf(ScriptedPeer::Text, text));
        line.Write("\x82\x7F\x00\x00\x00\x00\x02\x00\x00\x01"s);  // the head of one that is a byte too long
        line.ReadToEnd();
    });
    Connect(peer.Url());
    EXPECT_THAT(Story(3), ElementsAre("open", "ä", "error"));
    const auto log = _logger.Lines();
    EXPECT_THAT(log, Contains(AllOf(HasSubstr(R"({"a":"ä")"), EndsWith("ä…"))).Times(3)) << "the faulty one twice";
    EXPECT_THAT(log, Each(SizeIs(Le(500'000))));
}

TEST_F(TransportTest, ACompressedMessageThatCannotBeReadIsTheLast) {
    ScriptedPeer peer([](Line& line) {
        line.Write(line.Upgrade().find("permessage-deflate") != std::string::npos
                       ? "\xC2\x0A\xAB\x56\x4A\x54\xB2\x32\xAC\x05\x00\x00"s  // {"a":1} in a final block
                       : ScriptedPeer::FrameOf(ScriptedPeer::Binary, R"({"a":1})"));
        line.ReadToEnd();
    });
    Connect(peer.Url());
    EXPECT_THAT(Story(2), ElementsAre("open", "error"));
    Connect(peer.Url());
    EXPECT_THAT(Story(2), ElementsAre("open", "1"));
}

TEST_F(TransportTest, AnAddressThatIsNoneIsAnErrorAndThenALostConnection) {
    Connect("");
    EXPECT_THAT(_story, IsEmpty());
    EXPECT_THAT(Story(1), ElementsAre("error"));
    EXPECT_THAT(_logger.Lines(), Contains(StartsWith("Error: [WSC_1] invalid server address")));
}

TEST_F(TransportTest, AQuietConnectionStaysOpen) {
    Server::LocalServer server;
    Connect(server.WebSocketUrl());
    EXPECT_THAT(Story(2, 3200ms), ElementsAre("open"));
    server.Control(fmt::format(R"(push {{"a":1,"b":"{}"}})", std::string(600000, 'x')));
    EXPECT_THAT(Story(2), ElementsAre("open", "1"));
}

TEST_F(TransportTest, ATricklingAnswerIsNoSilenceButWhatFollowsIs) {
    ScriptedPeer peer([](Line& line) {
        line.Upgrade();
        const auto frame =
            ScriptedPeer::FrameOf(ScriptedPeer::Binary, R"({"a":1,"b":")" + std::string(30000, 'x') + "\"}");
        for (std::size_t at = 0; at < frame.size(); at += 1000) {
            line.Write(frame.substr(at, 1000));
            std::this_thread::sleep_for(100ms);
        }
        line.ReadToEnd();
    });
    Connect(peer.Url());
    EXPECT_THAT(Story(2), ElementsAre("open", "1"));
    EXPECT_THAT(Story(3, 4s), ElementsAre("open", "1", "error"));
}

TEST_F(TransportTest, SilenceGetsItsFullTimeAfterTheLastPong) {
    std::atomic<Clock::time_point> lastPong;
    ScriptedPeer peer([&](Line& line) {
        line.Upgrade();
        std::this_thread::sleep_for(300ms);
        lastPong = Clock::now();
        line.Write(ScriptedPeer::FrameOf(ScriptedPeer::Pong, ""));
        line.ReadToEnd();
    });
    Connect(peer.Url());
    EXPECT_THAT(Story(2), ElementsAre("open", "error"));
    EXPECT_GE(Clock::now() - lastPong.load(), 2s);
}

TEST_F(TransportTest, TrustsOnlyAKnownCertificateForTheRightName) {
    const auto authorities = _data.Path() / "authorities.pem";
    setenv("SSL_CERT_FILE", authorities.c_str(), 1);
    const struct {
        std::string Name, Host;
        bool IsKnown, IsTrusted;
    } cases[] = {{"localhost", "localhost", false, false},
                 {"other.test", "localhost", true, false},
                 {"localhost", "127.0.0.1", true, false},
                 {"localhost", "localhost", true, true}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.Name + " at " + c.Host);
        ScriptedPeer peer(
            [](Line& line) {
                line.Upgrade();
                line.Write(ScriptedPeer::FrameOf(ScriptedPeer::Binary, line.ReadFrame().Payload));
            },
            c.Name);
        if (c.IsKnown) peer.SaveCertificate(authorities);
        Connect(peer.Url("wss://" + c.Host));
        _client->SendMessage(R"({"a":"echo"})");
        if (c.IsTrusted)
            EXPECT_THAT(Story(3), ElementsAre("open", "echo", "error"));
        else
            EXPECT_THAT(Story(1), ElementsAre("error"));
        EXPECT_THAT(_logger.TakeLines(), Contains(ContainsRegex("^Error.*certificate")).Times(c.IsTrusted ? 0 : 1));
    }
    unsetenv("SSL_CERT_FILE");
}

TEST_F(TransportTest, TwoHundredConnectionsLeaveNoThreadAndNoSocket) {
    const auto count = [](const char* folder) {
        return std::ranges::distance(std::filesystem::directory_iterator(folder));
    };
    Server::LocalServer server;
    const auto connectOnce = [&](int number) {
        _inCallback = [this, number] {
            if (number % 2 == 1) _client.reset();
        };
        Connect(fmt::format("ws://localhost:{}/", server.Port()));
        _client->SendMessage(R"({"req_id":1,"task":"unlogged/nop"})");
        ASSERT_THAT(Story(1), Contains("open"));
        if (!_client) return;
        _inCallback = [this] { _client.reset(); };
        Story(2);  // the answer
        server.Control("drop");
        ASSERT_TRUE(Await([&] { return !_client; }));
    };
    connectOnce(1);
    Story(2, 200ms);
    const auto threads = count("/proc/self/task"), files = count("/proc/self/fd");
    for (int number = 2; number <= 200 && !HasFailure(); ++number) connectOnce(number);
    EXPECT_TRUE(Await([&] { return count("/proc/self/task") <= threads && count("/proc/self/fd") <= files; }));
}

}  // namespace
}  // namespace Tessane
