// Plain HTTP as the local server's handlers see it.
#pragma once
#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace Server {

struct HttpRequest {
    std::string Path() const { return Target.substr(0, Target.find('?')); }
    std::string_view FormField(std::string_view name) const;  // of a multipart form; empty when it has no such field

    std::string Method;                          // "GET"
    std::string Target;                          // path and query, as sent
    std::map<std::string, std::string> Headers;  // names in lower case
    std::string Body;
};

// All but the first are for tests of a client.
enum class Delivery {
    Whole,
    CutOff,  // the head promises the whole body, but the connection ends after half of it
    HangUp,  // the connection ends without a word
    Never    // it stays open and silent until the client gives up
};

struct HttpResponse {
    int Status = 200;
    std::string Body{};
    std::string ContentType = "text/plain; charset=utf-8";
    Server::Delivery Delivery = Delivery::Whole;
    std::string Location{};  // of a redirect
};

HttpResponse NotFound();

// Takes the name as it stands in an address. Gives none unless it is the plain name of a file in the folder.
std::optional<std::string> ReadServedFile(const std::filesystem::path& folder, std::string_view escapedName);

}  // namespace Server
