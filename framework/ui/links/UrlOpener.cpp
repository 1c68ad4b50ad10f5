/*
 * Picks an address and has the platform open it. Address prefers the translation of `_urlTag`,
 * provided that IsValidUrl accepts it, and otherwise falls back to `_urlDefault`.
 */
#include "framework/ui/links/UrlOpener.h"

#include "engine/content/Registered.h"
#include "engine/platform/Application.h"
#include "framework/core/Services.h"
#include "framework/ui/ILocalization.h"

#include <curl/curl.h>
#include <strings.h>

namespace Tessane {

static const Registered<UrlOpener> registered{{"OpenUrl", &UrlOpener::OpenUrl}};

void UrlOpener::OpenUrl() {
    const std::string address = Address();
    if (!Application::Current().OpenUrl(address)) Services::Log().Warning("cannot open url: " + address, {}, this);
}

bool UrlOpener::IsValidUrl(const std::string& path) {
    const auto beginsWith = [&](std::string_view start) {
        return strncasecmp(path.c_str(), start.data(), start.size()) == 0;
    };
    // Checked apart from the parsing, since libcurl also accepts other schemes, such as ftp.
    if (!beginsWith("http://") && !beginsWith("https://")) return false;
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> url(curl_url(), curl_url_cleanup);
    return curl_url_set(url.get(), CURLUPART_URL, path.c_str(), CURLU_ALLOW_SPACE) == CURLUE_OK;
}

std::string UrlOpener::Address() const {
    const ILocalization* localization = FindLocalization();
    // Having no localization or no tag is a normal case and gives no Warning.
    if (!localization || _urlTag.empty()) return _urlDefault;

    const auto translation = localization->TryTranslate(_urlTag);
    if (translation && IsValidUrl(*translation)) return *translation;
    Services::Log().Warning("Invalid url: " + translation.value_or(_urlTag) + ", using default " + _urlDefault);
    return _urlDefault;
}

}  // namespace Tessane
