/*
 * Turns a category and label into a sprite and hands it to the renderer, on waking, with each
 * change of label, and whenever a source calls Resolve.
 */
#include "engine/effects/SpriteResolver.h"

#include "engine/content/Registered.h"
#include "engine/effects/SpriteRenderer.h"
#include "engine/effects/SpriteSource.h"

namespace Engine {

static const Registered<SpriteResolver> registered{{"SetLabel", &SpriteResolver::SetLabel}};

void SpriteResolver::SetCategoryAndLabel(const std::string& category, const std::string& label) {
    _category = category;
    _label = label;
    Resolve();
}

void SpriteResolver::Resolve() {
    // Looked up at each call; with no source the renderer is emptied.
    const Ref<SpriteSource> source = _source ? _source : Object().GetAbove<SpriteSource>();
    _renderer->SetSprite(source ? source->Get(_category, _label) : nullptr);
}

}  // namespace Engine
