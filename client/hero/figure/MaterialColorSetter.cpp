/*
 * Colours a graphic from a list by index.
 */
#include "client/hero/figure/MaterialColorSetter.h"

#include "engine/canvas/Graphic.h"
#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<MaterialColorSetter> registered;

void MaterialColorSetter::SetColor(int index) {
    // With three colours, 5 takes the last and -1 the first. An empty list has no valid range to
    // clamp to.
    if (!_colors.empty()) _meshRenderer->SetColor(_colors[std::clamp(index, 0, static_cast<int>(_colors.size()) - 1)]);
}

}  // namespace Velmora
