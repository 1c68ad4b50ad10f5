// Plain HTTP as the local server's handlers see it.
#pragma once
#include <map>
#include <string>

namespace Server {

struct HttpRequest {
    std::string Method;                          // "GET"
    std::string Target;                          // path and query, as sent
    std::map<std::string, std::string> Headers;  // names in lower case
    std::string Body;
};

struct HttpResponse {
    int Status = 200;
    std::string Body{};
    std::string ContentType = "text/plain; charset=utf-8";
};

}  // namespace Server
