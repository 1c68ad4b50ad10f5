#include "client/shell/players/UserAvatars.h"

#include "client/shell/GameServices.h"
#include "client/shell/players/PictureTransfer.h"
#include "client/shell/players/PlayerFacts.h"
#include "engine/canvas/EncodePng.h"
#include "engine/content/Registered.h"
#include "framework/core/utils/Base64.h"
#include "framework/ui/ITutorialState.h"
#include "game/model/Root.h"
#include "game/runtime/GameSettings.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

const Registered<UserAvatars> registered;

constexpr std::string_view Folder = "user_avatars";
constexpr std::size_t MostBytes = 2 << 20;

std::string WithPlayerId(std::string url, std::int64_t id) {
    constexpr std::string_view Place = "{0}";
    for (auto at = url.find(Place); at != url.npos; at = url.find(Place, at))
        url.replace(at, Place.size(), std::to_string(id));
    return url;
}

std::string UploadAuthorization() {
    const auto settings = GameSettings::Get();
    return "Authorization: Basic " + Base64::Encode(settings ? settings->AvatarsUploadCredentials : "");
}

}  // namespace

void UserAvatars::OnWake() { GameServices::AddService(this); }
void UserAvatars::OnDestroy() { GameServices::RemoveService(this); }

void UserAvatars::GetAvatar(std::int64_t userId, Callback<Sprite> onPicture) {
    if (IsAnyTutorialActive())
        for (const TutorialAvatar& avatar : _tutorialAvatars)
            if (avatar.UserId == userId) return onPicture(avatar.Sprite);
    if (userId < 0) return onPicture(_avatarBot);
    const std::int64_t timestamp = PlayerFacts::AvatarTimestampOf(*GameServices::Data(), userId);
    if (timestamp == 0) return onPicture(_avatarOther);

    const std::string key = fmt::format("{}_{}", userId, timestamp);
    _pictures.Get(
        {.Key = key,
         .Make = [=, this](Callback<PictureQueue::Made> onMade) { return Download(userId, timestamp, onMade); },
         .File = fmt::format("{}/{}.png", Folder, key),
         .OlderFiles = fmt::format("{}_*", userId)},
        std::move(onPicture));
}

Routine UserAvatars::Download(std::int64_t userId, std::int64_t timestamp, Callback<PictureQueue::Made> onMade) {
    const auto data = GameServices::Data();
    if (!data || data->Setup.AvatarUrl.Value.empty()) {
        Services::Log().Info("missing avatars url");
        co_return;
    }
    const std::string url = fmt::format("{}?rand={}", WithPlayerId(data->Setup.AvatarUrl.Value, userId), timestamp);
    Services::Log().Info(fmt::format("hero avatar: downloading: {}", url));
    // Players hear of their own new picture before it can be had.
    const bool mayBeLate = userId == data->Player.Id.Value;
    const auto onArrived = [onMade, mayBeLate](PictureQueue::Made made) {
        made.IsMissing &= !mayBeLate;
        onMade(made);
    };
    co_await PictureTransfer::Download(url, &GameSettings::AvatarsDownload, "avatar", MostBytes,
                                       WithoutOwner(onArrived));
}

void UserAvatars::UploadMyAvatar(const Sprite& picture, Callback<bool> onFinish) {
    const auto localData = GameServices::LocalData();
    const std::string token = localData ? localData->Token.Get() : "";
    if (!picture || token.empty()) {
        Services::Log().Warning(picture ? "cannot upload avatar, empty token" : "cannot upload null avatar texture");
        return onFinish(false);
    }

    const std::string server = GameServices::Game()->ServerActions.GetServerUrl().value_or("");
    HttpRequest request =
        PictureTransfer::RequestTo(fmt::format("{}api/uploadavatar/", server), &GameSettings::AvatarsUpload, 1);
    request.Post = true;
    request.Form = {{"file", EncodePng(picture->ToPixels()), "file.dat"}, {"token", token}};
    request.Headers = {UploadAuthorization()};
    Services::Log().Info(fmt::format("sending user avatar to: {}", request.Url));
    SendHttp(std::move(request), Late([onFinish](const HttpAnswer& answer) {
                 if (answer.IsOk()) {
                     onFinish(true);
                     return GameServices::Game()->ServerActions.VoidMessage();
                 }
                 if (PictureTransfer::DeservesWarning(answer, &GameSettings::AvatarsUpload))
                     Services::Log().Warning("cannot upload avatar", {answer.Error});
                 else
                     Services::Log().Info(fmt::format("cannot upload avatar\n{}", answer.Error));
                 onFinish(false);
             }));
}

}  // namespace Velmora
