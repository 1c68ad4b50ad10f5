/*
 * Registers the three graphics classes with the engine, and adds no behaviour to them.
 */
#include "framework/ui/widgets/TessaneImage.h"

#include "engine/content/Registered.h"

namespace Tessane {

static const Registered<TessaneImage> registeredImage;
static const Registered<SingleColorImage> registeredSingleColorImage;
static const Registered<EmptyGraphic> registeredEmptyGraphic;

}  // namespace Tessane
