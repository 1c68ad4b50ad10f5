#pragma once
#include "client/shell/players/PictureQueue.h"
#include "framework/net/Http.h"
#include "game/runtime/GameSettings.h"

namespace Velmora {

// Pictures to and from the servers, each kind with its own time-out and retries of the game's settings.
namespace PictureTransfer {

using Kind = RestClientConfig GameSettings::*;

HttpRequest RequestTo(std::string url, Kind kind, int retriesWithoutSettings);
bool DeservesWarning(const HttpAnswer& failure, Kind kind);

// A PNG or JPEG of at most 2048 pixels a side. A failure is logged with `what`, such as "avatar", and gives no picture.
// Take few `mostBytes` for what players may upload: each megabyte can keep the decoder busy for three seconds.
Routine Download(std::string url, Kind kind, std::string what, std::size_t mostBytes,
                 Callback<PictureQueue::Made> onMade);

}  // namespace PictureTransfer

}  // namespace Velmora
