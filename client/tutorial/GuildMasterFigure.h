#pragma once
#include "engine/base/Namespaces.h"
#include "engine/base/Ref.h"

#include <cstdint>

namespace Velmora {

class HeroRenderer;
class SkarrowDataLoader;

std::int64_t GuildMasterId();  // of the player's guild, which in the tutorial is the made-up one; 0 without a master

// A product's figure has one of the two components; the other is missing.
void DressAsGuildMaster(const Ref<HeroRenderer>& hero, const Ref<SkarrowDataLoader>& character);

}  // namespace Velmora
