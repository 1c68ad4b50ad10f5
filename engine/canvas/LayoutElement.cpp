/*
 * Registers the component whose size wishes LayoutGroup reads.
 */
#include "engine/canvas/LayoutElement.h"

#include "engine/content/Registered.h"

namespace Engine {

static const Registered<LayoutElement> registered;

}  // namespace Engine
