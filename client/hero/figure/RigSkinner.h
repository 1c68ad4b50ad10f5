#pragma once
#include "engine/effects/SpriteResolver.h"
#include "engine/effects/SpriteSource.h"
#include "game/model/player/SkinType.h"

namespace Velmora {

// Dresses a skeleton. It keeps one library for each kind of item, so that hair does not take the armour off.
class RigSkinner : public Component {
public:
    void Replace(SkinType kind, std::shared_ptr<const SpriteLibrary> library);

private:
    Ref<SpriteSource> _spriteLibrary = Field("_spriteLibrary", SameObject);  // place 0 is the figure's own
};

// Leafs through items of one kind, for designers.
class RigSkinnerList : public Component {
public:
    void Replace();  // does nothing while the index is outside the list
    void Next();
    void Previous();

protected:
    void OnEnable() override { Replace(); }

private:
    Ref<RigSkinner> _skinner = Field("_skinner");
    SkinType _kind = Field("_kind", SkinType::Armor);
    std::vector<std::shared_ptr<const SpriteLibrary>> _list = Field("_list");
    int _index = Field("_index");
};

// Shows any picture in the place of one piece.
class RigSpriteSwapper : public Component {
public:
    void InjectCustom(const Sprite& sprite);

private:
    Ref<SpriteSource> _spriteLibrary = Field("_spriteLibrary");
    Ref<SpriteResolver> _targetResolver = Field("_targetResolver");
    std::string _targetCategory = Field("_targetCategory");
};

}  // namespace Velmora
