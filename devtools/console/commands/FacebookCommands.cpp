#include "client/shell/GameServices.h"
#include "devtools/console/CommandSet.h"
#include "devtools/scene/Exhibit.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "services/social/FacebookService.h"

#include <fmt/ranges.h>

namespace Velmora {

namespace {

ServiceHandle<IFacebook> Network() { return GameServices::TryGetService<IFacebook>(); }

void Initialize() {
    if (Network()) Network()->Initialize();
}

void Login(const std::string& permission) {
    if (Network()) Network()->Login({permission}, {});
}

void LogFriends() {
    if (!Network()) return;
    Network()->GetFriends(/*forceRefresh=*/true, [](bool, const std::vector<std::string>& ids) {
        Services::Log().Info("FRIENDS IDS\n" + (ids.empty() ? "<none>" : fmt::format("{}", fmt::join(ids, "\n"))));
    });
}

void Query(const std::string& query) {
    if (Network()) Network()->GetQuery(query, {});
}

void OnPicture(Sprite picture) {
    if (!picture) return Services::Log().Error("null picture");
    Exhibit::Show(Exhibit::Make("Facebook Profile Picture"), picture);
}

void ShowPicture() {
    if (Network()) Network()->GetProfilePicture(&OnPicture, ProfilePictureType::Normal);
}

void LogOut() {
    if (Network()) Network()->LogOut();
}

void Unlink() {
    LogOut();
    if (const auto game = GameServices::Game()) game->SocialActions.SetPlatformId("NULL", "NULL", "", "", {});
}

std::string DescribeSharing() {
    const auto root = GameServices::Data();
    return fmt::format("title: {}\nmessage: {}", root ? root->StaticGameSettings.ShareTitle.Value : "",
                       root ? root->StaticGameSettings.ShareLink.Value : "");
}

CommandSet FacebookCommands() {
    return {"fb.",
            {{"create", &FacebookFactory::Create},
             {"init", &Initialize},
             {"login", &Login, {"permission"}},
             {"friends", &LogFriends},
             {"query", &Query, {"query"}},
             {"picture", &ShowPicture},
             {"logout", &LogOut},
             {"clear", &Unlink},
             {"share_info", &DescribeSharing}}};
}

const RegisteredCommands registered{&FacebookCommands};

}  // namespace
}  // namespace Velmora
