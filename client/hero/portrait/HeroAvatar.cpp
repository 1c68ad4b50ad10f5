#include "client/hero/portrait/HeroAvatar.h"

#include "engine/content/Registered.h"
#include "engine/text/Label.h"

namespace Velmora {

static const Registered<HeroAvatar> registered;

void HeroAvatar::Setup(std::int64_t id, std::string_view heroName, AvatarEmotion emotion) {
    _heroImage->Setup(id, emotion);
    _heroName->SetText(std::string(heroName));
}

}  // namespace Velmora
