/*
 * Plays the games account with a user name from the LocalPlatform settings, kept in the
 * preferences so that it outlasts a restart.
 */
#include "services/platform/GamesService.h"

#include "engine/platform/Preferences.h"
#include "services/platform/LocalPlatform.h"

namespace Tessane {

static constexpr const char* UserKey = "local_platform_games_user";

void GamesService::Activate(bool /*writesDebugLog*/) {}

void GamesService::Authenticate(Callback<SignInStatus> onStatus) {
    Run(AfterFrames(1, [this, onStatus] {
        // An empty configured user overwrites an earlier sign-in, so the answer is then Failed.
        Preferences::Current().SetString(UserKey, LocalPlatform::Load()->GamesServiceUser);
        onStatus(IsAuthenticated() ? SignInStatus::Success : SignInStatus::Failed);
    }));
}

bool GamesService::IsAuthenticated() const { return !UserId().empty(); }

std::string GamesService::UserId() const { return Preferences::Current().GetString(UserKey); }

}  // namespace Tessane
