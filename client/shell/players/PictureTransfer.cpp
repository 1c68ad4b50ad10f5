#include "client/shell/players/PictureTransfer.h"

#include "engine/canvas/PictureSize.h"
#include "framework/core/ServiceLocator.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

constexpr unsigned LongestSide = 2048;

Sprite Decode(std::string_view bytes) {
    if (!HasSidesUpTo(bytes, LongestSide)) return nullptr;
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

void PictureTransfer::Download(const std::string& url, Kind kind, std::string what,
                               Callback<PictureQueue::Made> onMade) {
    const auto answered = [=](const HttpAnswer& answer) {
        if (!onMade.IsLive()) return;
        if (Sprite picture = answer.Status == 200 ? Decode(answer.Body) : nullptr) return onMade({picture});
        const ILogger& log = Services::Log();
        if (answer.IsOk())
            log.Info(fmt::format("{} not downloaded, status code: {}\nerror: {}", what, answer.Status, "no picture"));
        else if (DeservesWarning(answer, kind))
            log.Warning(fmt::format("cannot download {}", what), {fmt::format("uri: {}", url), answer.Error});
        else
            log.Info(fmt::format("cannot download {}\nuri: {}\nexception:\n{}", what, url, answer.Error));
        onMade({});
    };
    SendHttp(RequestTo(url, kind, 3), LateCall{nullptr, answered});
}

}  // namespace Velmora
