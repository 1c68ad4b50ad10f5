/*
 * Runs a GameNetworkClient against a test server and checks in which order requests, callbacks and
 * events come out. The tests steer the server with Control and move time with steps and the clock.
 * The fixture notes what the client does in two lists, Calls for the callbacks handed to it and
 * Events for what it announces. Many tests begin with Connect, so that Events holds only what
 * happens afterwards. Calls is not emptied there, and a test that waits for a further call must
 * empty it first.
 */
#include "framework/net/connection/ConnectionEvents.h"
#include "framework/net/connection/GameState.h"
#include "tests/support/framework/ConnectedTest.h"
#include "tests/support/framework/DeadPort.h"

#include <fmt/format.h>
#include <random>

namespace Tessane {
namespace {

using namespace testing;
using namespace std::chrono_literals;
using Texts = std::vector<std::string>;

// The client's handlers only take notes: each test makes its new connections itself.
struct GameNetworkClientTest : ConnectedTest {
    // The listeners are in place before the client is made, so its first events are noted too.
    GameNetworkClientTest() {
        _owner.Listen<MessageEventData>([this](const MessageEventData& event) {
            Events.push_back((event.Block ? "block: " : "free: ") + event.Reason);
        });
        _owner.Listen<NetworkStatusEvent>(
            [this](const NetworkStatusEvent& event) { Events.push_back(NameOf(event.Status)); });
        _owner.Listen<WebSocketClientRecreateEventData>([this] { Events.push_back("recreate"); });
        _owner.Listen<ErrorEventData>([this](const ErrorEventData& event) { Events.push_back(event.Message); });
        _owner.Listen<GameStateEventData>(
            [this](const GameStateEventData& event) { Events.push_back(event.ToString()); });
        MakeClient(ConnectionSettings::Get());
    }

    // The quit delivers the events that are left, and they need the lists below.
    ~GameNetworkClientTest() override { Core().ApplicationController.NotifyApplicationQuitting(); }

    GameNetworkClient& Client() override { return *_client; }

    // May be called again within a test: emplace destroys the present client before it makes the
    // next. "overdue" notes an answer that took too long, "lost" a connection that failed or
    // broke. The two providers add different parameters, so a request shows which of them was
    // asked.
    void MakeClient(std::shared_ptr<const ConnectionSettings> settings) {
        _client.emplace(std::move(settings), Note("overdue"));
        _client->Initialize(
            Core().Logger,
            {.Data = std::make_shared<Model::Root>(),
             .AnalyticsParameters = &Analytics,
             .Restart = Note("lost"),
             .UnLoggedMessageParamsProvider = [](NetworkMessage& message) { message.Add("version", "1.0"); },
             .LoggedMessageParamsProvider = [](NetworkMessage& message) { message.Add("token", "secret"); }});
    }

    // Waits for the first connection and forgets the events it brought.
    void Connect() {
        Settle();
        Events.clear();
    }

    Callback<> Note(std::string text) {
        return _owner.Late([this, text] { Calls.push_back(text); });
    }
    // Returns at once if Calls already holds something, so a test that waits twice must empty the
    // list in between. False means that the time ran out without a call.
    [[nodiscard]] bool StepUntilCalled(double seconds = 10) {
        return StepUntil([this] { return !Calls.empty(); }, seconds);
    }

    // Notes the bare name for a successful answer and the name with " failed" for the other. The
    // id is returned so that a test can have the server push an answer to just this request, even
    // a late one.
    int Send(const std::string& name, bool isBlocking = false) {
        const UnLoggedMessage message(name);
        Client().SendMessage(
            message, _owner.Late([this, name](bool success) { Calls.push_back(success ? name : name + " failed"); }),
            isBlocking);
        return message.Id();
    }

    // Lists only what has reached the server, in order of arrival; a request still queued or
    // dropped by the client does not appear.
    Texts TasksAtTheServer() const {
        Texts tasks;
        for (const auto& request : _server.Requests()) tasks.push_back(request.Task);
        return tasks;
    }

    Texts Calls, Events;
    AnalyticsParameters Analytics;
    // Stands last so that it is destroyed first: the client holds a pointer to Analytics, and its
    // callbacks write to the lists above.
    std::optional<GameNetworkClient> _client;
};

// Three requests are sent, but only one may be in flight. The block lasts through a and b and ends
// with the answer to b, while c is still to be answered. The filled "ysmg" makes b fail and does
// not hold up c.
TEST_F(GameNetworkClientTest, RequestsGoOutOneAtATimeAndBlockUntilTheLastBlockingOneIsAnswered) {
    Connect();
    Control(R"(answer unlogged/b {"ysmg":"No"})");
    Send("a", true);
    Send("b", true);
    Send("c");
    EXPECT_EQ(Client().WaitingForRequestsCount(), 1);
    Settle();

    EXPECT_THAT(Calls, ElementsAre("a", "b failed", "c"));
    EXPECT_THAT(Events, ElementsAre("block: unlogged/a", "Connected", "block: unlogged/b", "block: unlogged/b",  //
                                    "block: unlogged/b", "Connected",                                            //
                                    "No", "free: no more blocking messages", "Connected",                        //
                                    "free: no more blocking messages"));
}

// The launch time goes with the first request alone. Each provider serves its own kind of message,
// and a plain NetworkMessage gets neither parameter. EndsWith leaves out the request id, which
// differs from run to run.
TEST_F(GameNetworkClientTest, EachGroupGetsItsOwnParametersAndTheLaunchTimeRidesOnce) {
    Analytics.StartDuration.Set(1500);
    Client().SendMessage(UnLoggedMessage("a"));
    Client().SendMessage(LoggedMessage("b"));
    Client().SendMessage(NetworkMessage("c"));
    Control("answer logged/b {}");
    Settle();

    const auto requests = _server.Requests();
    ASSERT_THAT(requests, SizeIs(3));
    EXPECT_THAT(requests[0].Document, EndsWith(R"("android","version":"1.0","launch_time":1500,"task":"unlogged/a"})"));
    EXPECT_THAT(requests[1].Document, EndsWith(R"("android","token":"secret","task":"logged/b"})"));
    EXPECT_THAT(requests[2].Document, EndsWith(R"("android","task":"c"})"));
    // The token travels to the server but must not be written to the log.
    EXPECT_THAT(Log(), Not(Contains(HasSubstr("secret"))));
}

TEST_F(GameNetworkClientTest, ANewConnectionDropsOldRequestsAndCallsBackBeforeItSends) {
    Connect();
    // Without answers "old" stays in flight and "older" stays queued behind it, so the restart
    // meets one request of each kind.
    Control("silence on");
    const int oldId = Send("old");
    Send("older");
    ASSERT_TRUE(WaitUntil([this] { return !_server.Requests().empty(); }));

    // The callback runs before anything goes out on the new connection, hence 0 in flight. What it
    // sends joins the queue behind "new", which was queued while the connection was still being
    // made.
    Client().RecreateClient("test", _owner.Late([this] {
        Send("from callback");
        Calls.push_back(fmt::format("open, {} in flight", Client().WaitingForRequestsCount()));
    }));
    const int newId = Send("new");
    ASSERT_TRUE(WaitUntil([this] { return _server.Requests().size() == 2; }));
    // An answer with the id of a dropped request arrives on the new connection. It must call
    // nobody and must not be taken for the answer to "new".
    Control(fmt::format(R"(push {{"req_id":{}}})", oldId));
    EXPECT_THAT(Calls, ElementsAre("open, 0 in flight"));

    Control("silence off");
    Control(fmt::format(R"(push {{"req_id":{}}})", newId));
    Settle();
    EXPECT_THAT(Calls, ElementsAre("open, 0 in flight", "new", "from callback"));
    EXPECT_THAT(TasksAtTheServer(), ElementsAre("unlogged/old", "unlogged/new", "unlogged/from callback"));
    EXPECT_THAT(Events, IsSupersetOf({"recreate", "free: recreate client"}));
}

// One exception comes from the callback of the connection, the other from that of a request. Both
// end up as problems, and b is still sent and answered.
TEST_F(GameNetworkClientTest, ACallbackThatThrowsDoesNotStopTheQueue) {
    Client().RecreateClient("test", [] { throw std::runtime_error("first"); });
    Client().SendMessage(UnLoggedMessage("a"), [](bool) { throw std::runtime_error("second"); });
    Send("b");
    Settle();
    EXPECT_THAT(Calls, ElementsAre("b"));
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("first"), HasSubstr("second")));
}

TEST_F(GameNetworkClientTest, ASenderMayRestartFromItsCallback) {
    Connect();
    // Connections are kept a second apart; with this second gone by, the restart in the callback
    // need not wait.
    _clock->Advance(1);
    // The restart comes while the answer to "join" is still being handled. It drops what was
    // queued before it, but "login", sent after it in the same callback, belongs to the new
    // connection.
    Client().SendMessage(UnLoggedMessage("join"), _owner.Late([this] {
        Client().RecreateClient("joined");
        Send("login");
    }));
    Send("dropped");
    Settle();
    EXPECT_THAT(Calls, ElementsAre("login"));
    EXPECT_THAT(TasksAtTheServer(), ElementsAre("unlogged/join", "unlogged/login"));
}

TEST_F(GameNetworkClientTest, AnAnswerIsOverdueAfterThirteenSeconds) {
    Connect();
    Control("silence on");
    Send("a");
    StepSeconds(12.9);
    EXPECT_THAT(Calls, IsEmpty());
    // Together 27.9 seconds, more than twice the limit of 13, and still only one call and one
    // problem: an overdue answer is reported once.
    StepSeconds(15);

    EXPECT_THAT(Calls, ElementsAre("overdue"));
    EXPECT_THAT(Events, ElementsAre("Connected", "network communication problem"));
    EXPECT_THAT(Problems(), ElementsAre("[NET_CLIENT] waiting too long for response"));
    EXPECT_THAT(Log(), Contains(EndsWith("unlogged/a\ntime: 13 [s]")));
}

TEST_F(GameNetworkClientTest, FourFramesAfterAResumeDoNotLookForAnOverdueAnswer) {
    Connect();
    Control("silence on");
    Send("a");
    // Twenty seconds are past the limit of 13, so only the resume holds the report back. Four
    // frames stay quiet, and the fifth finds the answer overdue.
    _clock->Advance(20);
    Core().ApplicationController.NotifyApplicationPaused(false);
    StepFrames(4);
    EXPECT_THAT(Calls, IsEmpty());
    Step();
    EXPECT_THAT(Calls, ElementsAre("overdue"));
    EXPECT_THAT(Problems(), SizeIs(1));
}

TEST_F(GameNetworkClientTest, APauseCutsOffTheAnswerAndNothingTimesOut) {
    Connect();
    Send("nop");
    _application->SetPaused(true);
    ASSERT_TRUE(WaitUntil([this] { return _server.ConnectionCount() == 0; }));
    _application->SetPaused(false);
    // Longer than the 13 seconds allowed for an answer. The request was given up with the
    // connection, so nothing is overdue, and the single upgrade shows that the client did not
    // connect again by itself.
    StepSeconds(15);

    EXPECT_THAT(Calls, IsEmpty());
    EXPECT_FALSE(Client().Data().ReqId.Present());
    EXPECT_EQ(_server.UpgradeCount(), 1u);
}

// The client reports the loss and leaves the restart to its owner. As the handler here only takes
// a note, the two seconds would show a second report.
TEST_F(GameNetworkClientTest, ALostConnectionIsReportedOnce) {
    Connect();
    Control("drop");
    StepSeconds(2);
    EXPECT_THAT(Calls, ElementsAre("lost"));
    EXPECT_THAT(Events, ElementsAre("free: error", "Error"));
    EXPECT_THAT(Log(), Contains("[NET_CLIENT] connection closed, recreating client"));
}

// A 503 counts as a lost connection and calls "lost". A 502 calls "down" instead and sets a
// maintenance of 900 seconds from the local time, marked as the client's own guess by
// IsServerDown.
TEST_F(GameNetworkClientTest, Only502IsAMaintenanceAndTheServersOwnWordReplacesIt) {
    Connect();
    Control("refuse 503");
    Client().RecreateClient("test", Note("open"), Note("down"));
    ASSERT_TRUE(StepUntilCalled());
    // Emptied so that the next StepUntilCalled waits for a new call.
    EXPECT_THAT(std::exchange(Calls, {}), ElementsAre("lost"));

    Control("refuse 502");
    Events.clear();
    Client().RecreateClient("test", Note("open"), Note("down"));
    ASSERT_TRUE(StepUntilCalled());
    // A reference, because the last check reads the same member after another restart and the
    // server's own announcement.
    const Model::MaintenanceOn& maintenance = Client().Data().MaintenanceOn;
    EXPECT_EQ(maintenance.EndTimestamp(), _clock->GetUnixTimeSeconds() + 900);
    EXPECT_TRUE(maintenance.IsServerDown);
    StepSeconds(20);
    EXPECT_THAT(Calls, ElementsAre("down"));
    EXPECT_THAT(Events, ElementsAre("recreate", "free: recreate client", "free: error", "ServerDown",
                                    "State: Tessane::GameStateMaintenance"));
    // The first connection, the 503 and the 502 make three. Twenty seconds of waiting brought no
    // fourth attempt.
    EXPECT_EQ(_server.UpgradeCount(), 3u);

    Control("refuse 0");
    Client().RecreateClient("test");
    Settle();
    Control("maintenance 60");
    EXPECT_FALSE(maintenance.IsServerDown);
}

// The connection closes without a call to "lost", since a report would lead the owner to connect
// again with the same version.
TEST_F(GameNetworkClientTest, ARequiredVersionEndsTheConnectionForGood) {
    Connect();
    Control("version 2.0");
    StepSeconds(2);
    EXPECT_FALSE(Client().IsConnected());
    EXPECT_THAT(Calls, IsEmpty());
    EXPECT_THAT(Events, ElementsAre("State: Tessane::GameStateUpdateRequired Error: 2.0"));
}

// A restart this soon after a connection is put off by up to a second. Two seconds are enough for
// such an attempt to show if the required version did not prevent it.
TEST_F(GameNetworkClientTest, ARequiredVersionEndsAScheduledAttemptToo) {
    Connect();
    Control("version 2.0");
    for (const char* reason : {"lost", "lost again"}) Client().RecreateClient(reason);
    StepSeconds(2);
    EXPECT_FALSE(Client().IsConnecting() || Client().IsConnected());
}

// Counted from "first", which starts at once: "second" is put off to 1.0, and "third" takes its
// place at 0.5 without moving that time. At 0.9 there is still no connection, at 1.05 there is.
// The callback and the reason of "second" are dropped with it.
TEST_F(GameNetworkClientTest, RestartsWithinASecondMakeOneConnectionASecondAfterTheLastButOne) {
    Connect();
    StepSeconds(1);
    Client().RecreateClient("first");
    EXPECT_TRUE(Client().IsConnecting());
    Client().RecreateClient("second", Note("second"));
    StepSeconds(0.5);
    Client().RecreateClient("third", Note("third"));
    StepSeconds(0.4);
    EXPECT_FALSE(Client().IsConnecting() || Client().IsConnected());
    StepSeconds(0.15);
    EXPECT_TRUE(Client().IsConnecting() || Client().IsConnected());
    Settle();

    EXPECT_THAT(Calls, ElementsAre("third"));
    EXPECT_THAT(Log(), Not(Contains(EndsWith(") reason: second"))));
}

// The second is counted from when the late attempt really began, not from when it was asked for.
// Otherwise "next" could start at once.
TEST_F(GameNetworkClientTest, ALateAttemptIsNotFollowedByAnotherAtOnce) {
    Connect();
    Client().RecreateClient("late");
    ASSERT_TRUE(StepUntil([&] { return Client().IsConnecting(); }));
    Step();
    Client().RecreateClient("next");
    StepSeconds(0.9);
    EXPECT_FALSE(Client().IsConnecting() || Client().IsConnected());
}

// A delay of 200 milliseconds still holds the request at 150. In the second half b is waiting out
// its delay when the connection is replaced, so it is dropped, and only c arrives.
TEST_F(GameNetworkClientTest, TheDevelopersDelayHoldsARequestBackAndEndsWithItsConnection) {
    if (DeviceInfo::IsProdBuild) GTEST_SKIP();
    Connect();
    Client().DelayMilliseconds = 200;
    Send("a");
    StepSeconds(0.15);
    EXPECT_THAT(TasksAtTheServer(), IsEmpty());
    Settle();

    Send("b");
    Client().RecreateClient("test");
    Send("c");
    Settle();
    EXPECT_THAT(TasksAtTheServer(), ElementsAre("unlogged/a", "unlogged/c"));
}

TEST_F(GameNetworkClientTest, WithoutAnAddressTheServerCannotBeReached) {
    // A copy, because the settings from Get are shared and must keep their servers.
    const auto withoutServers = std::make_shared<ConnectionSettings>(*ConnectionSettings::Get());
    withoutServers->Servers.clear();
    // Missing settings and settings without servers end alike: a problem is noted and "lost" is
    // called, as for a server that does not answer.
    for (const auto& settings : {std::shared_ptr<ConnectionSettings>(), withoutServers}) {
        MakeClient(settings);
        ASSERT_TRUE(StepUntilCalled());
        EXPECT_THAT(std::exchange(Calls, {}), ElementsAre("lost"));
        EXPECT_THAT(Problems(), Not(IsEmpty()));
    }
}

TEST_F(GameNetworkClientTest, TheQuitWaitsForNoAttemptAndAllowsNoOther) {
    // An attempt at this port stays open, so the quit meets a client that is still connecting.
    const DeadPort port;
    _application->ServerPort = port.Port();
    MakeClient(ConnectionSettings::Get());
    StepFrames(5);
    ASSERT_TRUE(Client().IsConnecting());

    const auto start = std::chrono::steady_clock::now();
    Quit();
    // The second between connections is over, so only the quit can be what holds the new attempt
    // back.
    _clock->Advance(2);
    Client().RecreateClient("too late");
    EXPECT_FALSE(Client().IsConnecting());
    _client.reset();
    // Measured in real time, as the test's own clock would not show a destructor that waits for
    // the attempt.
    EXPECT_LT(std::chrono::steady_clock::now() - start, 1s);
    EXPECT_THAT(Calls, IsEmpty());
}

// What is almost the same again is compressed to a few bytes, and those are read before there is room for the document.
TEST_F(GameNetworkClientTest, ReadsLongDocumentsThatHardlyChange) {
    Settle();
    // The fixed seed gives the same letters in each run. Random letters hardly compress by
    // themselves, but a repeat of the document before does.
    std::mt19937 chance(1);
    std::string noise(3060, ' ');
    for (char& letter : noise) letter = static_cast<char>('a' + chance() % 26);
    // The key's length changes only with every fourth push: 101 to 103 give 9 letters, 104 to 107
    // give 10. In between, documents differ in "ts" alone. The sixty pushes go through all lengths
    // from 0 to 15.
    for (int push = 101; push < 161; ++push)
        Control(
            fmt::format(R"(push {{"{}": 0, "ts": {}, "text": "{}"}})", std::string(push / 4 % 16, 'n'), push, noise));
    EXPECT_EQ(_server.UpgradeCount(), 1u);
}

}  // namespace
}  // namespace Tessane
