/*
 * Runs HTTP requests with libcurl on background threads and hands the answers to the main thread.
 * SendHttp holds the retry loop; each round borrows a handle from the shared pool, runs one
 * transfer on it and gives it back. Options are set anew for each transfer, because a handle is
 * reset before it returns to the pool. What curl only points to during a transfer, such as the
 * body and the headers, lives in Transfer until curl_easy_perform is done.
 */
#include "framework/net/Http.h"

#include "framework/core/DevTools.h"
#include "framework/core/ServiceLocator.h"

#include <algorithm>
#include <chrono>
#include <curl/curl.h>
#include <fmt/format.h>
#include <memory>
#include <mutex>

namespace Tessane {

namespace {

constexpr int WatchdogMarginSeconds = 5;
constexpr const char* Protocols = "http,https";  // addresses come from the server
constexpr long MostRedirects = 5;
constexpr const char* TooLong = "The answer is too long";

// Left to itself, curl_easy_init would do this on whichever thread came first.
[[maybe_unused]] const CURLcode curlStarted = curl_global_init(CURL_GLOBAL_DEFAULT);  // before there is any thread

template <auto Free>
struct Freer {
    // Has no state, so an owning pointer stays as small as a plain one. A unique_ptr does not call
    // it for null.
    void operator()(auto* object) const { Free(object); }
};
using Handle = std::unique_ptr<CURL, Freer<curl_easy_cleanup>>;
using CurlText = std::unique_ptr<char, Freer<curl_free>>;
using Form = std::unique_ptr<curl_mime, Freer<curl_mime_free>>;
using HeaderList = std::unique_ptr<curl_slist, Freer<curl_slist_free_all>>;

// The handles between two transfers: each keeps its connections open. Any thread may use it. As a kept service it ends
// only after the pool's threads have.
class HttpConnections final : public Owner {
public:
    // The first request creates the pool, within SendHttp and before its work goes to the
    // background.
    static HttpConnections& Of(ServiceLocator& core) {
        if (!core.HasService<HttpConnections>()) core.KeepService(std::make_unique<HttpConnections>());
        return *core.GetService<HttpConnections>();
    }

    // Takes the handle used last, whose connections are the likeliest to be still open. With none
    // idle it makes a new one, so a transfer never waits for another to finish.
    Handle Take() {
        const std::lock_guard lock(_mutex);
        if (_idle.empty()) return Handle(curl_easy_init());
        Handle handle = std::move(_idle.back());
        _idle.pop_back();
        return handle;
    }

    void Keep(Handle handle) {
        // The reset drops the options, among them pointers into the Transfer that has just ended,
        // but keeps the open connections. It needs no lock, as the handle still belongs to this
        // thread alone.
        curl_easy_reset(handle.get());
        const std::lock_guard lock(_mutex);
        _idle.push_back(std::move(handle));
    }

private:
    std::mutex _mutex;
    std::vector<Handle> _idle;
};

// Compares the parsed host alone, so a port does not matter and "localhost" inside a path or query
// does not count. An address that curl cannot parse counts as remote.
bool IsOnThisMachine(const std::string& address) {
    const std::unique_ptr<CURLU, Freer<curl_url_cleanup>> url(curl_url());
    char* text = nullptr;
    curl_url_set(url.get(), CURLUPART_URL, address.c_str(), 0);
    if (curl_url_get(url.get(), CURLUPART_HOST, &text, 0) != CURLUE_OK) return false;
    // The view below points into this buffer, so the owner must live until the comparison is done.
    const CurlText owned(text);
    const std::string_view host = text;
    return host == "127.0.0.1" || host == "localhost";
}

// Curl copies names and data, so the parts need not outlive this call; the form itself must
// outlive the transfer.
Form MakeForm(CURL* curl, const std::vector<FormPart>& parts) {
    Form form(curl_mime_init(curl));
    for (const FormPart& part : parts) {
        curl_mimepart* field = curl_mime_addpart(form.get());
        curl_mime_name(field, part.Name.c_str());
        // The size goes along because a file may contain zero bytes.
        curl_mime_data(field, part.Data.data(), part.Data.size());
        if (part.FileName.empty()) continue;
        curl_mime_filename(field, part.FileName.c_str());
        curl_mime_type(field, "application/octet-stream");  // without a type it would count as text
    }
    return form;
}

// Appending copies the text and returns the head of the list. Without headers the list stays null,
// which curl takes as no extra ones.
HeaderList MakeHeaders(const std::vector<std::string>& headers) {
    curl_slist* list = nullptr;
    for (const std::string& header : headers) list = curl_slist_append(list, header.c_str());
    return HeaderList(list);
}

struct Body {
    std::size_t MaxBytes;
    std::string Bytes{};
};

std::size_t AppendToBody(char* bytes, std::size_t, std::size_t count, void* target) {
    Body& body = *static_cast<Body*>(target);
    // With a limit of 10 and 8 bytes held, 2 more still fit, but 3 end the transfer. Curl takes
    // any count other than the one it offered as a failure.
    if (body.Bytes.size() + count > body.MaxBytes) return 0;  // ends the transfer with CURLE_WRITE_ERROR
    body.Bytes.append(bytes, count);
    return count;
}

// libcurl asks at least once a second, also while nothing arrives.
int MustStop(void* run, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
    // Anything but 0 makes curl give up with CURLE_ABORTED_BY_CALLBACK.
    return static_cast<const ThreadRun*>(run)->IsShutdown();
}

// A form makes the request a POST even when the Post flag is off.
bool IsPost(const HttpRequest& request) { return request.Post || !request.Form.empty(); }

HttpAnswer Transfer(CURL* curl, const HttpRequest& request, const ThreadRun& run) {
    Body body{request.MaxBodyBytes};
    const Form form = MakeForm(curl, request.Form);
    const HeaderList headers = MakeHeaders(request.Headers);

    curl_easy_setopt(curl, CURLOPT_URL, request.Url.c_str());
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, Protocols);
    curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, Protocols);
    // The value passes through variable arguments, where curl reads a long; a bool or an int would
    // have the wrong size on some platforms.
    curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, long{!IsPost(request) && request.Headers.empty()});
    curl_easy_setopt(curl, CURLOPT_MAXREDIRS, MostRedirects);
    if (IsOnThisMachine(request.Url)) curl_easy_setopt(curl, CURLOPT_PROXY, "");  // whatever the environment says
    curl_easy_setopt(curl, CURLOPT_HTTPHEADER, headers.get());
    if (!request.Form.empty())
        curl_easy_setopt(curl, CURLOPT_MIMEPOST, form.get());
    else if (request.Post)
        curl_easy_setopt(curl, CURLOPT_POSTFIELDS, "");
    curl_easy_setopt(curl, CURLOPT_TIMEOUT, long{request.TimeoutSeconds});
    // Keeps curl from using signals for its time-outs, which does not work in a program with
    // several threads.
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl, CURLOPT_QUICK_EXIT, 1L);  // or a name look-up that hangs outlasts time-out and quit
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, AppendToBody);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &body);
    // Without this curl would not call MustStop at all.
    curl_easy_setopt(curl, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(curl, CURLOPT_XFERINFOFUNCTION, MustStop);
    curl_easy_setopt(curl, CURLOPT_XFERINFODATA, &run);

    // The write error stands for a body over the limit, since AppendToBody is the one that raises
    // it. The status stays 0 and the part received is dropped.
    if (const CURLcode result = curl_easy_perform(curl); result != CURLE_OK)
        return {.Error = result == CURLE_WRITE_ERROR ? TooLong : curl_easy_strerror(result)};
    long status = 0;
    curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
    // An answer such as 404 is a finished transfer for curl, so its body is kept next to the
    // error.
    HttpAnswer answer{static_cast<int>(status), std::move(body.Bytes)};
    if (!answer.IsOk()) answer.Error = fmt::format("HTTP status {}", status);
    return answer;
}

// Never the query, headers or bodies: keys, tokens and passwords travel there.
void LogAttempt(const HttpRequest& request, const HttpAnswer& answer, std::chrono::nanoseconds duration) {
    Services::Log("HTTP").Info(fmt::format("{} {}: {}, {} bytes, {} ms", IsPost(request) ? "POST" : "GET",
                                           request.Url.substr(0, request.Url.find('?')),
                                           answer.Status ? std::to_string(answer.Status) : answer.Error,
                                           answer.Body.size(), duration / std::chrono::milliseconds(1)));
}

HttpAnswer Attempt(HttpConnections& connections, const HttpRequest& request, const ThreadRun& run) {
    const auto start = std::chrono::steady_clock::now();
    Handle handle = connections.Take();
    HttpAnswer answer = Transfer(handle.get(), request, run);
    // The handle goes back after a failed transfer as well.
    connections.Keep(std::move(handle));
    if (DevTools::Enabled) LogAttempt(request, answer, std::chrono::steady_clock::now() - start);
    return answer;
}

bool IsWorthRetrying(const HttpAnswer& answer) {
    const int status = answer.Status;
    // Whole division picks the class: 503 / 100 is 5 and is tried again, 404 / 100 is 4 and is
    // not. A body that was too long would be so again.
    return status == 0 ? answer.Error != TooLong : status == 408 || status == 429 || status / 100 == 5;
}

}  // namespace

void SendHttp(HttpRequest request, Callback<HttpAnswer> onAnswer) {
    ServiceLocator& core = *Services::Core();
    // Taken before the request is moved into the action. It covers one attempt and the margin, not
    // the retries: the default 10 seconds give 15000 ms.
    const int longestMs = (request.TimeoutSeconds + WatchdogMarginSeconds) * 1000;
    auto action = [&connections = HttpConnections::Of(core), request = std::move(request),
                   onAnswer = std::move(onAnswer)](Dispatcher& dispatcher, ThreadRun& run) {
        HttpAnswer answer = Attempt(connections, request, run);
        // Retries = 2 allows three attempts in all, the first one being made above.
        for (int retry = 1; retry <= request.Retries && IsWorthRetrying(answer); ++retry) {
            run.NetworkRequestWait();  // still at work, unlike a loop that sleeps until it is needed
            // When the wait reports false, the action ends here and onAnswer is not called.
            if (!run.Wait(static_cast<int>(request.RetrySecondsDelay * 1000), "pause before a retry")) return;
            run.NetworkRequestResume();
            // Callback and number are copied, as the main thread may run this after the request is
            // gone.
            dispatcher.TryExecuteOnMainThreadAsync([onRetry = request.OnRetry, retry] { onRetry(retry); });
            answer = Attempt(connections, request, run);
        }
        dispatcher.TryExecuteOnMainThreadAsync(
            [onAnswer, answer = std::move(answer)]() mutable { onAnswer(std::move(answer)); });
    };
    core.BackgroundWorker.TryExecuteOnBackgroundThread(std::move(action), "HTTP request", longestMs);
}

// Without a status, as after a time-out, this is false whatever the list holds.
bool IsImportantFailure(const HttpAnswer& answer, std::span<const int> neglectStatusCodes) {
    return answer.IsHttpError() && std::ranges::count(neglectStatusCodes, answer.Status) == 0;
}

std::string EscapeForUrl(std::string_view text) {
    if (text.empty()) return {};  // curl takes a length of 0 for "up to the next zero byte"
    const CurlText escaped(curl_easy_escape(nullptr, text.data(), static_cast<int>(text.size())));
    // The string is copied out before curl's buffer is freed.
    return escaped ? escaped.get() : "";
}

}  // namespace Tessane
