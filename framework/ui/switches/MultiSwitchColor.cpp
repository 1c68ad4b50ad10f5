/*
 * Looks up the new state's colour and gives it to the graphic; a repeated state or one outside the
 * list leaves the graphic alone.
 */
#include "framework/ui/switches/MultiSwitchColor.h"

#include "engine/canvas/Graphic.h"
#include "engine/content/Registered.h"

namespace Tessane {

static const Registered<MultiSwitchColor> registered;

void MultiSwitchColor::SetStateInternal(int oldValue, int newValue, MultiSwitchAnimationMode) {
    if (const Color* color = Changed(_colors, oldValue, newValue)) _graphic->SetColor(*color);
}

}  // namespace Tessane
