#include "services/startup/DeepLinksManager.h"

#include "engine/content/Registered.h"
#include "framework/core/ServiceLocator.h"
#include "game/model/DeepLinks.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/GameStates.h"

namespace Velmora {

static const Registered<DeepLinksManager> registered;

void DeepLinksManager::OnEnable() {
    Listen<GameStateEventData>([](const GameStateEventData& event) {
        const auto links = Services::Core()->TryGetService<DeepLinks>();
        if (links && event.Is<GameStateStartup>()) links->SetLoggedIn(false);
        if (links && event.Is<GameStatePlayerLoggedIn>()) links->SetLoggedIn(true);
    });
    // This login follows a lost connection. The request that had sent the links may have been lost with it.
    Listen<PlayerLoggedInEventData>([] {
        if (const auto links = Services::Core()->TryGetService<DeepLinks>()) links->SendDeepLinks();
    });
}

}  // namespace Velmora
