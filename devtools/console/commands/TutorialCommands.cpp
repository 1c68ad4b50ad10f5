#include "client/shell/GameServices.h"
#include "client/tutorial/TutorialManager.h"
#include "devtools/console/CommandSet.h"

namespace Velmora {

namespace {

void Skip() {
    if (const auto tutorials = GameServices::TryGetService<TutorialManager>()) tutorials->StopTutorial();
}

CommandSet TutorialCommands() { return {"tutorial.", {{"skip", &Skip}}}; }

const RegisteredCommands registered{&TutorialCommands};

}  // namespace
}  // namespace Velmora
