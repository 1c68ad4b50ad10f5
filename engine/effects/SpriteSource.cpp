/*
 * Answers for a piece from the overrides first and then from the libraries in their order. Each
 * change of either makes the resolvers ask again.
 */
#include "engine/effects/SpriteSource.h"

#include "engine/content/Registered.h"
#include "engine/effects/SpriteResolver.h"

namespace Engine {

static const Registered<SpriteSource> registered;

Sprite SpriteSource::Get(const std::string& category, const std::string& label) const {
    // An override without a sprite still counts, and so hides the piece of the libraries.
    if (const auto found = _overrides.find({category, label}); found != _overrides.end()) return found->second;
    for (const auto& library : _libraries)
        if (Sprite sprite = library ? library->Get(category, label) : nullptr) return sprite;
    return nullptr;
}

void SpriteSource::SetLibrary(std::size_t place, std::shared_ptr<const SpriteLibrary> library) {
    // Places skipped by the growth stay null, and Get passes over them.
    if (place >= _libraries.size()) _libraries.resize(place + 1);
    _libraries[place] = std::move(library);
    TellResolvers();
}

void SpriteSource::AddOverride(const std::string& category, const std::string& label, Sprite sprite) {
    _overrides[{category, label}] = std::move(sprite);
    TellResolvers();
}

void SpriteSource::TellResolvers() {
    for (const Ref<SpriteResolver>& resolver : Object().GetAll<SpriteResolver>()) resolver->Resolve();
}

}  // namespace Engine
