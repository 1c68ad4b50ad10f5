#include "client/hero/inbox/PlayerMessageImages.h"

#include "client/hero/inbox/PlayerMessageFormatter.h"
#include "client/shell/GameServices.h"
#include "client/shell/players/PictureTransfer.h"
#include "engine/content/Registered.h"
#include "framework/assets/AssetInfo.h"
#include "framework/core/files/FileStorage.h"
#include "framework/net/connection/GameState.h"
#include "game/model/Root.h"
#include "game/runtime/GameStates.h"

#include <fmt/format.h>
#include <set>

namespace Velmora {

namespace {

const Registered<PlayerMessageImages> registered;

constexpr std::size_t MostBytes = 16 << 20;

std::string FileOf(std::string_view name) { return fmt::format("{}{}", PlayerMessageImages::DIR, name); }

Routine Download(std::string name, Callback<PictureQueue::Made> onMade) {
    std::string folder = GameServices::Data()->Setup.MessagesAssetsUrl.Value;
    if (folder.empty()) {
        Services::Log().Info("missing messages assets url");
        co_return;
    }
    while (folder.ends_with('/')) folder.pop_back();
    const std::string url = fmt::format("{}/{}", folder, EscapeForUrl(name));
    Services::Log().Info(fmt::format("messages assets: downloading: {}", url));
    co_await PictureTransfer::Download(url, &GameSettings::MessagesAssetsDownload, "message image", MostBytes,
                                       std::move(onMade));
}

void RemoveOldImages() {
    std::set<std::string> wanted;
    for (const auto& message : GameServices::Data()->PlayerMessages.GetMessages())
        for (const std::string& name : PlayerMessageFormatter::GetImages(message->Message.Value))
            wanted.insert(FileOf(name));

    FileStorage& storage = Services::Core()->FileStorage;
    for (const std::string& file :
         storage.GetAllFilesInDirectory(PlayerMessageImages::DIR).value_or(FileStorage::Paths{}))
        if (!wanted.contains(file)) storage.RemoveFile(file);
}

}  // namespace

void PlayerMessageImages::OnWake() {
    GameServices::AddService(this);
    Listen<Bridge::PlayerMessages>([] { RemoveOldImages(); });
    Listen<GameStateEventData>([](const GameStateEventData& event) {
        if (event.Is<GameStatePlayerLoggedIn>()) RemoveOldImages();
    });
}

void PlayerMessageImages::OnDestroy() { GameServices::RemoveService(this); }

void PlayerMessageImages::GetMessageGraphic(const std::string& graphicName, Callback<Sprite> onFinish) {
    // The name comes from the server and becomes part of a path.
    const std::string name = AssetInfo(0, graphicName).FileName;
    if (name.empty()) return onFinish(nullptr);
    _pictures.Get({.Key = name,
                   .Make = [name](Callback<PictureQueue::Made> onMade) { return Download(name, onMade); },
                   .File = FileOf(name)},
                  std::move(onFinish));
}

}  // namespace Velmora
