/*
 * Gives the framework's tag its default sorting, order 300 on the UI layer, and finds the game's
 * tutorial manager for it through the services.
 */
#include "client/tutorial/TutorialTag.h"

#include "client/shell/GameServices.h"
#include "client/tutorial/TutorialManager.h"
#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<TutorialTag> registered;

TutorialTag::TutorialTag()
    : Tessane::TutorialTag({.OverrideSorting = true, .SortingOrder = 300, .SortingLayerName = SortingLayer::UI}) {}

Ref<Tessane::TutorialManager> TutorialTag::TutorialManager() const {
    return GameServices::TryGetService<Velmora::TutorialManager>().Get();
}

}  // namespace Velmora
