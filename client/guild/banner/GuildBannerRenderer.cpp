/*
 * Supplies pictures of banner looks, each under the key of its look. GetBanner gives the queue the
 * key, a file path and a way to make the picture, and Render is that way. All renders share one
 * banner and one camera, so two of them must not overlap.
 */
#include "client/guild/banner/GuildBannerRenderer.h"

#include "client/guild/banner/GuildBannerDisplay.h"
#include "client/shell/GameServices.h"
#include "engine/canvas/Camera.h"
#include "engine/content/Registered.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

const Registered<GuildBannerRenderer> registered{{"ClearSavedRenders", &GuildBannerRenderer::ClearSavedRenders}};

constexpr std::string_view Folder = "guildBanners";

}  // namespace

void GuildBannerRenderer::OnWake() { GameServices::AddService(this); }
void GuildBannerRenderer::OnDestroy() { GameServices::RemoveService(this); }

std::string GuildBannerRenderer::GenerateFilePath(const std::string& key) {
    return fmt::format("{}/{}.png", Folder, key);
}

void GuildBannerRenderer::GetBanner(const Bridge::GuildBannerLook& look, Callback<Sprite> onBanner) {
    const std::string key = look.GenerateKey();
    // Make holds its own copy of the look, so it does not depend on the caller's reference.
    _banners.Get({.Key = key,
                  .Make = [this, look](Callback<PictureQueue::Made> onMade) { return Render(look, std::move(onMade)); },
                  .File = GenerateFilePath(key)},
                 std::move(onBanner));
}

Routine GuildBannerRenderer::Render(Bridge::GuildBannerLook look, Callback<PictureQueue::Made> onMade) {
    Services::Log().Info("guild banner: generating: " + look.GenerateKey());
    _avatarsCamera->Object().SetActive(true);
    // Without waves the picture does not depend on the moment it is taken.
    _guildBanner->Setup(look, false);
    co_await Frames(2);
    const Sprite picture = MakeSprite(_avatarsCamera->TakePicture());
    _avatarsCamera->Object().SetActive(false);
    // The camera is off before this call, so a render begun inside the callback is not switched
    // off by this one.
    onMade({picture});
}

void GuildBannerRenderer::ClearSavedRenders() {
    PictureQueue::RemoveFiles(std::string(Folder), "Remove cached banner renders");
}

}  // namespace Velmora
