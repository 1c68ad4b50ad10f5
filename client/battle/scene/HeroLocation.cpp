#include "engine/content/Registered.h"

namespace Velmora {

// Marks the place of a hero in a template.
class HeroLocation final : public Component {};

static const Registered<HeroLocation> registered;

}  // namespace Velmora
