#pragma once
#include "engine/base/Namespaces.h"
#include "engine/motion/TweenAnimation.h"

namespace Velmora {

// Moves and zooms the editor's view of the figure, from wherever it is.
class HeroViewAnimation : public Component {
public:
    void ShowNormal() { PlayAnimation(_normal); }
    void ShowFace(bool withMount) { PlayAnimation(withMount ? _faceWithMount : _face); }
    void ShowMountStats() { PlayAnimation(_mount); }

private:
    using Tweens = std::vector<Ref<TweenAnimation>>;

    void PlayAnimation(const Tweens& tweens);

    Tweens _normal = Field("_normal");
    Tweens _face = Field("_face");
    Tweens _faceWithMount = Field("_faceWithMount");
    Tweens _mount = Field("_mount");
};

}  // namespace Velmora
