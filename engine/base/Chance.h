// The client's one source of chance, for what a player sees; nothing secret comes from it. Main thread only.
#pragma once
#include <cstddef>
#include <cstdint>

namespace Engine::Chance {

void Seed(std::uint32_t seed);  // every test does; without it each run differs

float Between(float from, float to);
std::size_t Below(std::size_t count);  // from 0 to count - 1; 0 for a count of 0

}  // namespace Engine::Chance
