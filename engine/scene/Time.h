// The scene's three clocks. They advance once, at the beginning of a frame. Main thread only.
#pragma once

namespace Engine {

enum class Clock { Game, Real };

namespace Time {

// Seconds that count as no time: sixty frames of 1/60 s are a second, however they were rounded.
inline constexpr double Slack = 1e-6;

int Frame();  // 0 before the first one

double Game();   // seconds; slowed or stopped by the scale
double Delta();  // the last frame's share of it

double Real();  // seconds; goes on whatever the scale, and during a pause
double RealDelta();

inline double Now(Clock clock) { return clock == Clock::Game ? Game() : Real(); }

double Scale();
void SetScale(double scale);

}  // namespace Time
}  // namespace Engine
