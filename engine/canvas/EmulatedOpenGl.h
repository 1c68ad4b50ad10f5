#pragma once

namespace Engine {

// Without a graphics card the system emulates OpenGL, at several times the cost of SDL's own renderer. There, this
// makes the windows that are opened afterwards use the latter, unless the player's SDL_RENDER_DRIVER names a renderer.
// The video system must be running. True when it has changed the renderer.
bool AvoidEmulatedOpenGl();

}  // namespace Engine
