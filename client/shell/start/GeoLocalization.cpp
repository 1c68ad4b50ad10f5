/*
 * Finds the player's country through a web service and stores it with the time of the answer. Get
 * decides whether a request is due and sends it; OnAnswer checks the reply and saves it;
 * CountryCode reads the storage alone. A failed or unusable answer leaves the former country and
 * its timestamp in place, so a later Get can ask again.
 */
#include "client/shell/start/GeoLocalization.h"

#include "framework/core/ServiceLocator.h"
#include "framework/core/utils/Json.h"
#include "framework/net/Http.h"
#include "framework/ui/texts/TimeFormatter.h"

#include <boost/algorithm/string/replace.hpp>
#include <fmt/format.h>

namespace Velmora {

namespace {

constexpr std::string_view COUNTRY_CODE = "country_code";
constexpr std::string_view TimestampTag = "geo_loc_timestamp";
constexpr std::string_view RawDataTag = "goe_loc_raw_data";  // spelt as in the files on players' devices
constexpr std::string_view CountryCodeTag = "geo_loc_country_code";

std::int64_t Now() { return Services::Core()->UnixTimeProvider.GetUnixTimeSeconds(); }

}  // namespace

GeoLocalization::GeoLocalization(IpStackSettings config)
    : _config(std::move(config)), _storage(*Services::Core(), "ip_stack", "ip_stack.dat") {}

std::string GeoLocalization::CountryCode() const { return _storage.Load<std::string>(CountryCodeTag, {}); }

bool GeoLocalization::HasExpired() const {
    const std::int64_t lifetime = std::int64_t{_config.ExpirationDays} * TimeFormatter::SECONDS_PER_DAY;
    // Seven days are 604800 seconds; the product is taken in 64 bits because 30000 days would
    // overflow an int. A missing timestamp reads as 0 and so counts as expired, unless the
    // lifetime is unlimited.
    return lifetime > 0 && _storage.Load<std::int64_t>(TimestampTag, 0) < Now() - lifetime;
}

void GeoLocalization::Get() {
    const bool hasKey = !_config.AccessKey.empty();
    if (!hasKey || !_config.IsEnabled)
        return _logger.Info(fmt::format("not getting - initialized={} enabled:{}", hasKey, _config.IsEnabled));
    if (_requestInProgress) return;
    // The country is checked as well, because with an unlimited lifetime HasExpired is false even
    // when nothing was ever stored.
    if (!HasExpired() && !CountryCode().empty()) return _logger.Info("data ready");

    _requestInProgress = true;
    const std::string url = fmt::format("{}?access_key={}&field&fields={}", _config.Endpoint,
                                        EscapeForUrl(_config.AccessKey), COUNTRY_CODE);
    SendHttp({.Url = url, .Post = true}, Late(&GeoLocalization::OnAnswer));
    // Logs the endpoint and not the URL, which contains the access key.
    _logger.Info(fmt::format("sending geo loc request: {}", _config.Endpoint));
}

void GeoLocalization::OnAnswer(const HttpAnswer& answer) {
    _requestInProgress = false;
    if (!answer.IsOk()) return _logger.Info(fmt::format("cannot download data\n{}", answer.Error));

    // A refusal may quote the key.
    const std::string rawData = boost::replace_all_copy(answer.Body, _config.AccessKey, "***");
    _storage.Save(RawDataTag, rawData);
    _logger.Info(fmt::format("raw data:\n{}", rawData));

    // Parses the body as received, since masking the key could alter the data.
    const Json::Object data = Json::Deserialize(answer.Body);
    if (!data.As<Json::Map>())
        return _logger.Warning("cannot deserialize geo localization data", {"it is no JSON object", rawData});
    const Json::Object* member = data.Find(COUNTRY_CODE);
    const std::string* code = member ? member->As<std::string>() : nullptr;
    if (!code || code->empty()) return _logger.Warning("cannot find country code in data", {rawData});

    // Saved last, after every check, so the timestamp dates a usable country.
    _storage.Save(CountryCodeTag, *code);
    _storage.Save(TimestampTag, Now());
}

}  // namespace Velmora
