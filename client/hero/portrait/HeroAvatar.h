#pragma once
#include "client/hero/portrait/HeroImage.h"

namespace Velmora {

// A portrait with the hero's name. Its template is Widgets/HeroAvatar.
class HeroAvatar : public Component {
public:
    void Setup(std::int64_t id, std::string_view heroName, AvatarEmotion emotion = AvatarEmotion::Normal);

private:
    Ref<HeroImage> _heroImage = Field("_heroImage");
    Ref<Label> _heroName = Field("_heroName", Optional);
};

}  // namespace Velmora
