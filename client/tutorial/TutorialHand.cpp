/*
 * Places the hand at the spot that its tag names, and otherwise at the framework marker's own
 * rectangle.
 */
#include "client/tutorial/TutorialHand.h"

#include "client/tutorial/TutorialTag.h"
#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<TutorialHand> registered;

Ref<SceneObject> TutorialHand::Rect() const {
    const auto* tag = dynamic_cast<const TutorialTag*>(CurrentTag.Get());
    return tag && tag->HandRect() ? tag->HandRect() : Tessane::TutorialMarker::Rect();
}

}  // namespace Velmora
