/*
 * Swaps what a skeleton shows, either a whole sprite library for one kind of item or a single
 * piece for a given picture.
 */
#include "client/hero/figure/RigSkinner.h"

#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<RigSkinner> registeredSkinner;
static const Registered<RigSkinnerList> registeredList{
    {"Replace", &RigSkinnerList::Replace}, {"Next", &RigSkinnerList::Next}, {"Previous", &RigSkinnerList::Previous}};
static const Registered<RigSpriteSwapper> registeredSwapper;

void RigSkinner::Replace(SkinType kind, std::shared_ptr<const SpriteLibrary> library) {
    _spriteLibrary->SetLibrary(static_cast<std::size_t>(kind), std::move(library));
}

void RigSkinnerList::Replace() {
    if (_index >= 0 && _index < std::ssize(_list)) _skinner->Replace(_kind, _list[_index]);
}

void RigSkinnerList::Next() {
    // In a list of three, 2 goes on to 0. With an empty list the index becomes 0, which Replace
    // ignores.
    if (++_index >= std::ssize(_list)) _index = 0;
    Replace();
}

void RigSkinnerList::Previous() {
    if (--_index < 0) _index = static_cast<int>(_list.size()) - 1;
    Replace();
}

void RigSpriteSwapper::InjectCustom(const Sprite& sprite) {
    constexpr const char* label = "customHead";
    // The piece now shown lends its place to the new picture, so without one there is nothing to
    // go by.
    const Sprite former = _spriteLibrary->Get(_targetCategory, _targetResolver->Label());
    if (!sprite || !former) return;
    _spriteLibrary->AddOverride(_targetCategory, label,
                                std::make_shared<const Picture>(sprite->ToPixels(), former->Place()));
    // Comes after the override is added, so that the resolver finds a sprite under the label.
    _targetResolver->SetCategoryAndLabel(_targetCategory, label);
}

}  // namespace Velmora
