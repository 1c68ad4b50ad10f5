#pragma once
#include "client/hero/figure/AvatarEmotion.h"
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Velmora {

class HeroRenderer;
class SkarrowDataLoader;

// Dresses a figure as the player who is logged in, with the mount being tried on. Its template is Widgets/MyHero.
class MyHeroRenderer : public Component {
public:
    void SetupEmotion(AvatarEmotion emotion);  // only a rigged figure has faces

protected:
    void OnEnable() override;

private:
    void Refresh();

    Ref<HeroRenderer> _heroRenderer = Field("_heroRenderer", SameObject);
    Ref<SkarrowDataLoader> _skarrowDataLoader = Field("_skarrowDataLoader", SameObject);
};

}  // namespace Velmora
