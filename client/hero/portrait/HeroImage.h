#pragma once
#include "client/hero/figure/AvatarEmotion.h"
#include "engine/base/Namespaces.h"
#include "engine/canvas/Sprite.h"
#include "engine/scene/Component.h"

namespace Velmora {

// A hero's portrait, which follows the hero's look while it is enabled. Its template is Widgets/HeroImage.
class HeroImage : public Component {
public:
    // Shows a silhouette until the hero's own face is there. Id 0 is nobody.
    void Setup(std::int64_t heroId, AvatarEmotion emotion = AvatarEmotion::Normal);

protected:
    void OnEnable() override;

private:
    void Request();
    void Show(const Sprite& portrait);

    Ref<Image> _image = Field("_image", SameObject);
    Ref<SceneObject> _silhouette = Field("_silhouette", Optional);
    bool _showMount = Field("_showMount", true);

    std::int64_t _currentHeroId = 0;
    AvatarEmotion _emotion = AvatarEmotion::Normal;
    Latest _portrait;
};

}  // namespace Velmora
