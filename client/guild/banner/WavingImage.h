#pragma once
#include "engine/base/Namespaces.h"
#include "engine/canvas/Image.h"

namespace Velmora {

// A layer of a cloth in the wind. The wave runs over its parent, so that siblings of any size move as one.
class WavingImage : public Image {
public:
    void Draw(Painter& painter, const Visual& visual) override;

    bool Waves = false;
};

}  // namespace Velmora
