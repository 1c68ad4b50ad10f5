/*
 * Connects the bug report form to the game: on waking it hands itself to the screen, which later
 * asks it for the player's id and the upload address.
 */
#include "devtools/bugreport/BugReporterInitializer.h"

#include "client/shell/GameServices.h"
#include "devtools/bugreport/BugReporterScreen.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

static const Registered<BugReporterInitializer> registered;

void BugReporterInitializer::OnWake() { _screen->Initialize(this); }

// The key is there even before a player is present, with an empty value.
std::map<std::string, std::string> BugReporterInitializer::GetBugData() const {
    const auto root = GameServices::Data();
    return {{"player_id", root && root->Player.Present() ? std::to_string(root->Player.Id.Value) : ""}};
}

std::string BugReporterInitializer::ServerUrl() const {
    return GameServices::Game()->ServerActions.GetServerUrl().value_or("") + "unity/createjira/";
}

}  // namespace Velmora
