/*
 * Tests a graphic against a camera by the screen bounds of its object's rectangle, taken from the
 * object's placement at the time of the call.
 */
#include "client/hero/figure/RendererExtensions.h"

#include "engine/canvas/Camera.h"
#include "engine/canvas/Display.h"
#include "engine/canvas/Graphic.h"

namespace Velmora {

bool RendererExtensions::IsVisibleFrom(const Graphic& renderer, const Camera& camera) {
    Visual visual;
    visual.ToScreen = renderer.Object().ToScreen();
    visual.Box = renderer.Object().LocalRect();
    return camera.Sees(renderer.ScreenBounds(visual));
}

}  // namespace Velmora
