#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "engine/scene/Component.h"
#include "game/runtime/GameEvents.h"

namespace Velmora {

// Tells of the taps that a tutorial's blocker or cover has swallowed.
class TutorialBlockInput : public Component {
public:
    void OnClick() { GameServices::Rise(TutorialBlockedInputClicked{}); }
};

static const Registered<TutorialBlockInput> registered{{"OnClick", &TutorialBlockInput::OnClick}};

}  // namespace Velmora
