#pragma once

union SDL_Event;

namespace Engine {

// Queues at the Input what the system tells of mouse, finger and keyboard. Other events are passed over.
void QueueSystemEvent(const SDL_Event& event);

// Typed text arrives only while this is on. A system without keys then shows its keyboard on the screen.
void SwitchSystemTextInput(bool isOn);
bool IsSystemTextInputOn();

}  // namespace Engine
