// The HTTP client: for files, pictures and reports. The game's own talk goes through the game connection.
#pragma once
#include "engine/scene/Callback.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Tessane {

struct FormPart {
    std::string Name, Data;
    std::string FileName{};  // empty: a text field
};

// A request that only fetches a file follows up to five redirects. One that posts or brings headers may carry a token,
// and follows none.
struct HttpRequest {
    std::string Url;                       // http or https
    bool Post = false;                     // with an empty body, unless there is a form
    std::vector<FormPart> Form{};          // posted as multipart, in this order
    std::vector<std::string> Headers{};    // "Name: value"
    int TimeoutSeconds = 10, Retries = 0;  // the time-out is that of one attempt
    double RetrySecondsDelay = 1;
    std::size_t MaxBodyBytes = 128 << 20;  // of the answer; with more the request fails
    Engine::Callback<int> OnRetry{};       // on the main thread, as retry number 1, 2, … begins
};

struct HttpAnswer {
    int Status = 0;  // 0 unless a whole answer has come: time-out, no connection, cut off, too long
    std::string Body{};
    std::string Error{};  // what went wrong, without the address; empty when IsOk

    bool IsOk() const { return Status >= 200 && Status < 300; }
    bool IsHttpError() const { return Status != 0 && !IsOk(); }
};

// Works in the background and gives the last attempt's answer on the main thread, never inside this call. Failures
// without a status, 408, 429 and 5xx are retried, unless the answer was too long. Quitting ends the transfer, and no
// answer comes then.
void SendHttp(HttpRequest request, Engine::Callback<HttpAnswer> onAnswer);

// Whether a failure deserves more than an Info line: an HTTP error whose status is not among those to neglect.
bool IsImportantFailure(const HttpAnswer& answer, std::span<const int> neglectStatusCodes);

// For a file name or a query's value inside an address: "a b.png" gives "a%20b.png".
std::string EscapeForUrl(std::string_view text);

}  // namespace Tessane
