/*
 * Checks each frame whether to fire the one-time callback, which is emptied before the call so
 * that it may set a successor.
 */
#include "framework/ui/audio/ResettableStudioEventEmitter.h"

#include "engine/content/Registered.h"

namespace Tessane {

static const Registered<ResettableStudioEventEmitter> registered;

void ResettableStudioEventEmitter::OnUpdate() {
    if (OnStopPlayingOnce && (Sound.Name.empty() || !IsPlaying())) std::exchange(OnStopPlayingOnce, {})();
}

}  // namespace Tessane
