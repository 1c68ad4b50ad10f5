#include "client/shell/players/PictureTransfer.h"

#include "engine/canvas/PictureSize.h"
#include "framework/core/threading/RunAside.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

constexpr unsigned LongestSide = 2048;
constexpr int NotFound = 404;

Sprite Decode(const HttpAnswer& answer) {
    const std::string_view bytes = answer.Body;
    if (answer.Status != 200 || !HasSidesUpTo(bytes, LongestSide)) return nullptr;
    if (!IsJpeg(bytes)) return DecodePng(bytes);
    auto jpeg = DecodePixels(bytes);
    return jpeg ? MakeSprite(std::move(*jpeg)) : nullptr;
}

}  // namespace

HttpRequest PictureTransfer::RequestTo(std::string url, Kind kind, int retriesWithoutSettings) {
    HttpRequest request{.Url = std::move(url), .Retries = retriesWithoutSettings};
    if (const auto settings = GameSettings::Get()) {
        const RestClientConfig& config = *settings.*kind;
        request.TimeoutSeconds = config.TimeoutSeconds;
        request.Retries = config.Retries;
        request.RetrySecondsDelay = config.RetrySecondsDelay;
    }
    return request;
}

bool PictureTransfer::DeservesWarning(const HttpAnswer& failure, Kind kind) {
    const auto settings = GameSettings::Get();
    return !settings || IsImportantFailure(failure, (*settings.*kind).NeglectStatusCodes);
}

Routine PictureTransfer::Download(std::string url, Kind kind, std::string what, std::size_t mostBytes,
                                  Callback<PictureQueue::Made> onMade) {
    HttpRequest request = RequestTo(url, kind, 3);
    request.MaxBodyBytes = mostBytes;
    const auto arrived = std::make_shared<std::optional<HttpAnswer>>();
    SendHttp(std::move(request), WithoutOwner([arrived](const HttpAnswer& answer) { *arrived = answer; }));
    co_await Until([arrived] { return arrived->has_value(); });

    const HttpAnswer& answer = **arrived;
    const auto decoded = std::make_shared<std::optional<Sprite>>();
    const auto decode = [arrived]() -> Sprite {
        try {
            return Decode(**arrived);
        } catch (const std::exception&) {
            return nullptr;  // without an answer the queue would stand still
        }
    };
    RunAside("decode " + what, decode, WithoutOwner([decoded](const Sprite& made) { *decoded = made; }));
    co_await Until([decoded] { return decoded->has_value(); });

    const Sprite picture = **decoded;
    const ILogger& log = Services::Log();
    onMade({.Picture = picture, .IsMissing = answer.Status == NotFound});
    if (picture) co_return;
    if (answer.IsOk())
        log.Info(fmt::format("{} not downloaded, status code: {}\nerror: {}", what, answer.Status, "no picture"));
    else if (DeservesWarning(answer, kind))
        log.Warning(fmt::format("cannot download {}", what), {fmt::format("uri: {}", url), answer.Error});
    else
        log.Info(fmt::format("cannot download {}\nuri: {}\nexception:\n{}", what, url, answer.Error));
}

}  // namespace Velmora
