/*
 * Compares what is worn now with what was last heard for each kind, and plays at most one sound
 * after each BeginChange.
 */
#include "client/hero/figure/HeroLookChangedSounds.h"

#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<HeroLookChangedSounds> registered;

void HeroLookChangedSounds::Hear(SkinType kind, std::uint64_t id, const std::string& color) {
    if (const auto former = _known.find(kind); former != _known.end()) {
        if (former->second.Id != id) Play(_itemSounds[kind]);
        // An empty former color is silent: "" to "red" plays nothing here, "red" to "" counts as a
        // change.
        if (!former->second.Color.empty() && former->second.Color != color) Play(_colorSounds[kind]);
    }
    _known[kind] = {id, color};
}

void HeroLookChangedSounds::Play(const Ref<PlayAudio>& sound) {
    if (sound && !std::exchange(_hasPlayed, true)) sound->Play();
}

}  // namespace Velmora
