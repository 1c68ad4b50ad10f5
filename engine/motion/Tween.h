// A tween is a routine: run it, or wait for it in another one.
//
//     Run(_fade, Tween(0.3, [this](float shown) { _image->SetAlpha(shown); }));
//     Run(_fade, Sequence(Tween(0.3, ...), Late(&Toast::Hide)));
//
// `_fade.Finish()` jumps to the end and does what comes after it; `_fade.Stop()` leaves all as it stands.
#pragma once
#include "engine/motion/Easing.h"
#include "engine/scene/Callback.h"
#include "engine/scene/Time.h"

namespace Engine {

// Calls `apply` at once and then each frame with the share of the way, from 0 on. The last call gets exactly 1.
Routine Tween(double seconds, std::function<void(float)> apply, Easing ease = {}, Clock clock = Clock::Game);

Routine Sequence(Routine first, Callback<> next);

}  // namespace Engine
