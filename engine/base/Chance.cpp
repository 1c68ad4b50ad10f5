#include "engine/base/Chance.h"

#include <cmath>
#include <random>

namespace Engine::Chance {

namespace {

std::mt19937& Source() {
    static std::mt19937 source{std::random_device()()};
    return source;
}

}  // namespace

void Seed(std::uint32_t seed) { Source().seed(seed); }

float Between(float from, float to) { return std::lerp(from, to, std::uniform_real_distribution<float>()(Source())); }

std::size_t Below(std::size_t count) {
    return count == 0 ? 0 : std::uniform_int_distribution<std::size_t>(0, count - 1)(Source());
}

}  // namespace Engine::Chance
