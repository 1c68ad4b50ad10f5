#pragma once
#include "game/model/player/PlayerMount.h"
#include "game/model/player/PlayerSkin.h"

namespace Velmora {

// A hero's look or mount has changed. Apart from GameEvents.h, since it alone needs the model.
struct SkinChangedEventData {
    std::int64_t PlayerId = 0;
    Bridge::PlayerSkin Skin;
    Bridge::PlayerMount Mount;
};

}  // namespace Velmora
