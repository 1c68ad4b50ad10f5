/*
 * Looks up the new state's sprite and gives it to the image; a repeated state or one outside the
 * list keeps the present sprite.
 */
#include "framework/ui/switches/MultiSwitchSprite.h"

#include "engine/canvas/Image.h"
#include "engine/content/Registered.h"

namespace Tessane {

static const Registered<MultiSwitchSprite> registered;

void MultiSwitchSprite::SetStateInternal(int oldValue, int newValue, MultiSwitchAnimationMode) {
    if (const Sprite* sprite = Changed(_sprites, oldValue, newValue)) _image->SetSprite(*sprite);
}

}  // namespace Tessane
