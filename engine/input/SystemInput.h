#pragma once

union SDL_Event;

namespace Engine {

// Queues at the Input what the system tells of mouse, finger and keyboard. Other events are passed over.
void QueueSystemEvent(const SDL_Event& event);

}  // namespace Engine
