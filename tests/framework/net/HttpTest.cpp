/*
 * Sends real requests to a server on this machine that answers from a script, and checks retries,
 * redirects, limits, forms and what happens when the asker or the whole core ends. The fixture's
 * Ask starts a request and steps the main loop until the answer has come, so most tests read as if
 * the call blocked. How often the server was asked is checked as well as the answer, because
 * needless or missing attempts don't show in the status.
 */
#include "framework/net/Http.h"

#include "localserver/LocalServer.h"
#include "tests/support/framework/DeadPort.h"
#include "tests/support/framework/EnvironmentVariable.h"
#include "tests/support/framework/FrameworkTest.h"

#include <thread>

namespace Tessane {
namespace {

using namespace testing;
using namespace std::literals;
using Server::Delivery;
using Clock = std::chrono::steady_clock;
using Script = std::vector<Server::HttpResponse>;

// Gives these answers one after another, and the last one from then on.
class ScriptedServer {
public:
    // The handler notes each request and picks the answer by their number: with a script of two,
    // the first request gets the first and the second, third and later ones get the second. The
    // script must not be empty, or the index would wrap around.
    explicit ScriptedServer(Script script)
        : _script(std::move(script)), _server({.Http = [this](const Server::HttpRequest& request) {
              const std::lock_guard lock(_mutex);
              _requests.push_back(request);
              return _script[std::min(_requests.size(), _script.size()) - 1];
          }}) {}

    std::string Url() const { return _server.HttpUrl(); }
    // Gives a copy made under the lock, since further requests may arrive while a test looks at
    // it.
    std::vector<Server::HttpRequest> Requests() {
        const std::lock_guard lock(_mutex);
        return _requests;
    }

private:
    const Script _script;
    std::mutex _mutex;
    std::vector<Server::HttpRequest> _requests;
    // Must stay the last member: its handler uses the others, so it has to be built after them and
    // destroyed before them.
    Server::LocalServer _server;
};

class HttpTest : public FrameworkTest {
protected:
    HttpAnswer Ask(HttpRequest request) {
        // Declared before the owner, so it outlives the callbacks that write to it.
        std::optional<HttpAnswer> answer;
        TestOwner asker;
        // Keeps only the retries of the latest request, so tests can look at them after each call.
        _retries.clear();
        request.OnRetry = asker.Late([this](int retry) { _retries.push_back(retry); });
        SendHttp(std::move(request), asker.Late([&](HttpAnswer given) {
            EXPECT_TRUE(Core().Dispatcher.AmIOnTheMainThread());
            answer = std::move(given);
        }));
        EXPECT_TRUE(StepUntil([&] { return answer.has_value(); }));
        // If no answer came in time, this throws and ends the test instead of going on with an
        // empty one.
        return answer.value();
    }

    std::vector<int> _retries;
};

TEST_F(HttpTest, RetriesWhatMayPassAndSucceedsOnlyWithAWholeGoodAnswer) {
    // The s suffix keeps the zero byte and what follows it. With the bytes that are no valid text,
    // this shows that a body is passed on by length and unchanged.
    const std::string body = "by\0tes"s + std::string(100'000, '\xff');
    const Server::HttpResponse good{200, body}, cutOff{.Body = body, .Delivery = Delivery::CutOff};
    const struct {
        const char* Name;
        Script Answers;
        int Status;
        std::size_t Attempts;
    } cases[] = {
        {"good", {good}, 200, 1},
        {"not found", {{404}, good}, 404, 1},
        {"moved", {{302}, good}, 302, 1},
        {"busy twice", {{503, "busy"}, {503, "busy"}, good}, 200, 3},
        {"never good", {{408}, {429}, {500}, good}, 500, 3},
        {"cut off", {cutOff}, 0, 3},
        {"cut off once", {cutOff, good}, 200, 2},
        {"hangs up", {{.Delivery = Delivery::HangUp}}, 0, 3},
        {"silent once", {{.Delivery = Delivery::Never}, good}, 200, 2},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.Name);
        ScriptedServer server(c.Answers);
        const HttpAnswer answer = Ask({.Url = server.Url(), .TimeoutSeconds = 2, .Retries = 2, .RetrySecondsDelay = 0});
        EXPECT_EQ(answer.Status, c.Status);
        EXPECT_EQ(answer.Error.empty(), c.Status == 200);
        // Compared inside EXPECT_TRUE so that a failure doesn't print 100,000 bytes.
        EXPECT_TRUE(answer.Body == (c.Status == 200 ? body : ""));
        EXPECT_THAT(server.Requests(), SizeIs(c.Attempts));
        EXPECT_THAT(_retries, SizeIs(c.Attempts - 1));
        // The caller lists the statuses it expects. Of those in the table only 404 is left as
        // important, as neither a success nor a lost connection counts.
        EXPECT_EQ(IsImportantFailure(answer, std::array{302, 500}), c.Status == 404);
    }
}

TEST_F(HttpTest, OnlyWhoFetchesAFileIsLedOnAndNotForEver) {
    const Server::HttpResponse good{200, "picture"}, moved{.Status = 302, .Body = "moved", .Location = "/there"};
    const Server::HttpResponse toAFile{.Status = 302, .Location = "file:///etc/hostname"};
    // A plain fetch follows five redirects: five times "moved" and then the file make 6 requests,
    // and a sixth redirect ends it with status 0. What has a post, a form or headers gets the 302
    // itself, so nothing of it is sent to another place.
    const struct {
        const char* Name;
        Script Answers;
        HttpRequest Request;
        int Status;
        std::size_t Requests;
    } cases[] = {
        {"a file", {moved, moved, moved, moved, moved, good}, {}, 200, 6},
        {"without an end", {moved}, {}, 0, 6},
        {"to a local file", {toAFile}, {}, 0, 1},
        {"a post", {moved, good}, {.Url = "", .Post = true}, 302, 1},
        {"a form", {moved, good}, {.Url = "", .Form = {{"token", "secret"}}}, 302, 1},
        {"a header", {moved, good}, {.Url = "", .Headers = {"Authorization: secret"}}, 302, 1},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.Name);
        ScriptedServer server(c.Answers);
        HttpRequest request = c.Request;
        // The server's port is known only now, so the empty addresses of the table are replaced
        // here.
        request.Url = server.Url();
        const HttpAnswer answer = Ask(request);
        EXPECT_EQ(answer.Status, c.Status);
        if (answer.IsOk()) EXPECT_EQ(answer.Body, "picture");
        EXPECT_THAT(server.Requests(), SizeIs(c.Requests));
    }
}

TEST_F(HttpTest, ARefusedConnectionIsRetriedAfterEachPause) {
    // The server is gone at the end of this statement, so its address is well formed but nobody
    // listens there.
    const std::string url = Server::LocalServer().HttpUrl();
    const auto start = Clock::now();
    EXPECT_EQ(Ask({.Url = url, .Retries = 2, .RetrySecondsDelay = 0.1}).Status, 0);
    // Two retries with a pause of 0.1 seconds before each make at least 200 ms.
    EXPECT_GE(Clock::now() - start, 200ms);
    EXPECT_THAT(_retries, ElementsAre(1, 2));
}

TEST_F(HttpTest, ABodyBeyondTheLimitFailsAtOnce) {
    ScriptedServer server(Script{{200, std::string(100'000, 'x')}});
    // The limit itself is still allowed: 100,000 bytes pass, and with a limit one lower the same
    // body fails.
    EXPECT_TRUE(Ask({.Url = server.Url(), .MaxBodyBytes = 100'000}).IsOk());
    EXPECT_THAT(Ask({.Url = server.Url(), .Retries = 1, .RetrySecondsDelay = 0, .MaxBodyBytes = 99'999}),
                FieldsAre(0, "", "The answer is too long"));
    // One retry was allowed, but a body that is too long would be so again, so none is made.
    EXPECT_THAT(_retries, IsEmpty());
}

TEST_F(HttpTest, ReadsNoLocalFile) { EXPECT_EQ(Ask({"file:///etc/os-release"}).Error, "Unsupported protocol"); }

TEST_F(HttpTest, ReachesThisMachinePastAnyProxy) {
    // Nothing can be fetched through this proxy, and the exceptions name only another host, so the
    // request succeeds only if it goes to the server directly.
    const DeadPort proxy;
    const EnvironmentVariable variable("http_proxy", fmt::format("http://127.0.0.1:{}", proxy.Port()).c_str());
    const EnvironmentVariable exceptions("no_proxy", "example.org");
    EXPECT_TRUE(Ask({.Url = ScriptedServer(Script{{.Status = 200}}).Url()}).IsOk());
}

TEST_F(HttpTest, PostsAFormByteForByteAndLeavesNothingToTheNextRequestOrTheLog) {
    // The first upload is answered with 503 and sent again, so the whole form must be there a
    // second time. The last answer then serves the two requests after it.
    ScriptedServer server({{503}, {200, "secret"}});
    // A zero byte, a line break and dashes as in a boundary: a form built as plain text would be
    // cut or split here.
    const std::string binary = "\0\r\n--\xff secret"s;
    Ask({.Url = server.Url() + "upload?key=secret",
         .Form = {{"z", "text"}, {"file", binary, "log.bin"}, {"a", ""}},
         .Headers = {"X-Token: secret"},
         .Retries = 1,
         .RetrySecondsDelay = 0});
    // Follows the upload without a form or headers, to show that none of those are left over from
    // it.
    Ask({.Url = server.Url(), .Post = true});
    Ask({server.Url() + EscapeForUrl("a b/c?.png")});

    auto requests = server.Requests();
    ASSERT_THAT(requests, SizeIs(4));
    // The first try and its retry must be the same byte for byte.
    for (auto& upload : std::span(requests).first(2)) {
        const std::string& type = upload.Headers["content-type"];
        EXPECT_THAT(type, StartsWith("multipart/form-data; boundary="));
        // The boundary is taken from the header, as it is not known beforehand. The fields keep
        // their order, and the empty one is sent too.
        EXPECT_EQ(upload.Body,
                  fmt::format("--{0}\r\n{1}\"z\"\r\n\r\ntext\r\n"
                              "--{0}\r\n{1}\"file\"; filename=\"log.bin\"\r\n"
                              "Content-Type: application/octet-stream\r\n\r\n{2}\r\n"
                              "--{0}\r\n{1}\"a\"\r\n\r\n\r\n--{0}--\r\n",
                              type.substr(type.find('=') + 1), "Content-Disposition: form-data; name=", binary));
        EXPECT_EQ(upload.Headers["x-token"], "secret");
    }
    EXPECT_THAT(requests[2], FieldsAre("POST", "/", Not(Contains(testing::Key("x-token"))), ""));
    EXPECT_THAT(requests[3], FieldsAre("GET", "/a%20b%2Fc%3F.png", _, ""));

    // The word is in the address, a header, the form and the answer, and none of them may reach
    // the log. The line for the upload therefore shows the address without its query, and it is
    // written in developer builds only.
    EXPECT_THAT(Log(), Each(Not(HasSubstr("secret"))));
    EXPECT_THAT(
        Log(),
        Contains(StartsWith("[HTTP] POST " + server.Url() + "upload: 200, 6 bytes")).Times(DEVELOPER_BUILD ? 1 : 0));
}

TEST_F(HttpTest, NothingIsHeardAfterTheOwnerIsGone) {
    ScriptedServer server({{503}, {200}});
    int calls = 0;
    {
        TestOwner asker;
        const auto count = asker.Late([&] { ++calls; });
        // The same counter hears of retries and of the end. Its owner goes away right after this,
        // before the main loop has stepped.
        SendHttp({.Url = server.Url(), .Retries = 1, .RetrySecondsDelay = 0, .OnRetry = count}, count);
    }
    // The request still runs to its end without its owner, including the retry, so both answers
    // had a chance to be reported.
    EXPECT_TRUE(StepUntil([&] { return server.Requests().size() == 2 && !IsAnythingUnderWay(); }));
    // One more step, so that a callback that was still queued would be counted.
    Step();
    EXPECT_EQ(calls, 0);
}

TEST_F(HttpTest, QuittingEndsConnectingTransfersAndPauses) {
    const DeadPort dead;
    ScriptedServer silent(Script{{.Delivery = Delivery::Never}}), busy(Script{{.Status = 503}});
    int calls = 0;
    const auto count = _owner.Late([&] { ++calls; });
    // One request is still connecting, one waits for an answer, and one rests before its retry.
    // With 30 seconds each, none of them would end by itself during the test.
    for (const std::string& url : {fmt::format("http://127.0.0.1:{}/", dead.Port()), silent.Url(), busy.Url()})
        SendHttp({.Url = url, .TimeoutSeconds = 30, .Retries = 3, .RetrySecondsDelay = 30, .OnRetry = count}, count);
    EXPECT_TRUE(StepUntil([&] { return !silent.Requests().empty() && !busy.Requests().empty(); }));
    std::this_thread::sleep_for(300ms);  // at first libcurl wakes more often

    EXPECT_TRUE(Core().Join());
    // Runs what may still be queued for the main thread, so that a late callback would show in the
    // count.
    Core().Dispatcher.Tick();
    EXPECT_EQ(calls, 0);
    // The pause was broken off and not just shortened: no second attempt was made.
    EXPECT_THAT(busy.Requests(), SizeIs(1));
}

}  // namespace
}  // namespace Tessane
