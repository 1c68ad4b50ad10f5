#include "framework/net/transport/ServerAddress.h"

#include <curl/curl.h>
#include <memory>

namespace Tessane {

namespace {

using Url = std::unique_ptr<CURLU, decltype(&curl_url_cleanup)>;

Url Read(const std::string& text) {
    Url url(curl_url(), curl_url_cleanup);
    const auto rules = CURLU_DISALLOW_USER | CURLU_NON_SUPPORT_SCHEME;  // libcurl has no web sockets
    if (curl_url_set(url.get(), CURLUPART_URL, text.c_str(), rules) != CURLUE_OK) url.reset();
    return url;
}

std::string PartOf(const Url& url, CURLUPart part) {
    char* text = nullptr;
    if (curl_url_get(url.get(), part, &text, 0) != CURLUE_OK) return {};
    const std::unique_ptr<char, decltype(&curl_free)> owned(text, curl_free);
    return text;
}

}  // namespace

std::optional<ServerAddress> ParseServerAddress(const std::string& text) {
    const Url url = Read(text);
    const std::string scheme = PartOf(url, CURLUPART_SCHEME);
    if (scheme != "ws" && scheme != "wss") return {};

    const std::string port = PartOf(url, CURLUPART_PORT), query = PartOf(url, CURLUPART_QUERY);
    ServerAddress address;
    address.IsSecure = scheme == "wss";
    address.Host = address.Authority = PartOf(url, CURLUPART_HOST);
    if (address.Host.starts_with('[')) address.Host = address.Host.substr(1, address.Host.size() - 2);
    if (!port.empty()) address.Authority += ":" + port;
    address.Port = static_cast<std::uint16_t>(!port.empty() ? std::stoi(port) : address.IsSecure ? 443 : 80);
    address.Target = PartOf(url, CURLUPART_PATH) + (query.empty() ? "" : "?" + query);
    return address;
}

std::string ReplacePort(const std::string& text, int port) {
    const Url url = Read(text);
    if (!url || curl_url_set(url.get(), CURLUPART_PORT, std::to_string(port).c_str(), 0) != CURLUE_OK) return text;
    return PartOf(url, CURLUPART_URL);
}

}  // namespace Tessane
