/*
 * Deals hero ids out to the portraits in order and hides portraits that get none.
 */
#include "client/battle/home/BattleHeroPreviews.h"

#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<BattleHeroPreviews> registered;

void BattleHeroPreviews::Setup(std::span<const std::int64_t> heroes) {
    auto next = heroes.begin();
    for (const Ref<HeroImage>& image : _heroImages) {
        if (!image) continue;
        // An id of 0 uses up its portrait: 5, 0, 8 on four portraits shows the first and third.
        const std::int64_t id = next == heroes.end() ? 0 : *next++;
        image->Object().SetActive(id != 0);
        if (id != 0) image->Setup(id, AvatarEmotion::Normal);
    }
}

}  // namespace Velmora
