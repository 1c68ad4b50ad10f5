#include "client/hero/portrait/HeroImage.h"

#include "client/hero/portrait/HeroAvatarRenderer.h"
#include "client/shell/GameServices.h"
#include "engine/canvas/Image.h"
#include "engine/content/Registered.h"
#include "game/runtime/SkinChangedEventData.h"

namespace Velmora {

static const Registered<HeroImage> registered;

void HeroImage::Setup(std::int64_t heroId, AvatarEmotion emotion) {
    if (heroId == _currentHeroId && emotion == _emotion && (_image->GetSprite() || _portrait.IsRunning())) return;
    const bool isAnother = std::exchange(_currentHeroId, heroId) != heroId;
    _emotion = emotion;
    if (isAnother) Show(nullptr);
    Request();
}

void HeroImage::OnEnable() {
    Listen<SkinChangedEventData>([this](const SkinChangedEventData& changed) {
        if (changed.PlayerId == _currentHeroId) Request();
    });
    const Sprite former = _image->GetSprite();  // keeps it in memory: most often it is the one that is wanted
    Show(nullptr);
    Request();
}

void HeroImage::Request() {
    _portrait.Stop();
    const auto portraits = GameServices::TryGetService<HeroAvatarRenderer>();
    if (portraits && IsEnabled() && _currentHeroId != 0)
        portraits->GetAvatar(_currentHeroId, _showMount, _emotion, Late(_portrait, &HeroImage::Show));
}

void HeroImage::Show(const Sprite& portrait) {
    _image->SetSprite(portrait);
    _image->SetEnabled(portrait != nullptr);
    _silhouette->SetActive(!portrait && _currentHeroId != 0);
}

}  // namespace Velmora
