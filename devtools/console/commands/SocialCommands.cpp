#include "client/shell/GameServices.h"
#include "devtools/console/CommandSet.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "services/social/ISocialLoginManager.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

void Login() {
    if (const auto social = GameServices::TryGetService<ISocialLoginManager>()) social->Login({});
}

std::optional<std::string> UserId() {
    const auto social = GameServices::TryGetService<ISocialLoginManager>();
    return social && social->IsAuthorized() ? std::optional(social->AuthorizedUserId()) : std::nullopt;
}

void Unlink() {
    if (const auto game = GameServices::Game()) game->SocialActions.SetPlatformId("", "", "NULL", "NULL", {});
}

std::string DescribePlatforms() {
    constexpr std::string_view lines = "string: {}\napple id: {}\ngoogle play: {}\nfacebook: {}";
    const auto root = GameServices::Data();
    if (!root || !root->Player.Present()) return fmt::format(lines, "", "", "", "");
    const Bridge::Player& player = root->Player;
    return fmt::format(lines, player.PlatformString(), TrueOrFalse(player.IsConnectedToAppleId()),
                       TrueOrFalse(player.IsConnectedToGooglePlay()), TrueOrFalse(player.IsConnectedToFacebook()));
}

CommandSet SocialCommands() {
    return {"social.",
            {{"login", &Login},
             {"id", &UserId, {}, Private},  // whoever knows it can log in as the player
             {"clear", &Unlink},
             {"platform", &DescribePlatforms}}};
}

const RegisteredCommands registered{&SocialCommands};

}  // namespace
}  // namespace Velmora
