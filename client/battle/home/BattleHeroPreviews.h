#pragma once
#include "client/hero/portrait/HeroImage.h"

#include <span>

namespace Velmora {

// A row of portraits. Those that are left over are hidden.
class BattleHeroPreviews : public Component {
public:
    void Setup(std::span<const std::int64_t> heroes);

private:
    std::vector<Ref<HeroImage>> _heroImages = Field("_heroImages");
};

}  // namespace Velmora
