#pragma once
#include "framework/ui/audio/PlayAudio.h"
#include "game/model/player/SkinType.h"

namespace Velmora {

// Stands beside a HeroRendererInstance. A change of look plays one sound, that of the first element that differs. The
// first look after enabling is silent, and so is the first one of another player.
class HeroLookChangedSounds : public Component {
public:
    void Forget() { _known.clear(); }
    void BeginChange() { _hasPlayed = false; }
    void Hear(SkinType kind, std::uint64_t id, const std::string& color);  // what is worn now

protected:
    void OnEnable() override { Forget(); }

private:
    struct Known {
        std::uint64_t Id = 0;
        std::string Color;
    };
    void Play(const Ref<PlayAudio>& sound);

    std::map<SkinType, Ref<PlayAudio>> _itemSounds{
        {SkinType::Armor, Field("_armorLoadedSound").As<Ref<PlayAudio>>()},
        {SkinType::Hair, Field("_hairLoadedSound").As<Ref<PlayAudio>>()},
        {SkinType::Eyes, Field("_eyesLoadedSound").As<Ref<PlayAudio>>()},
        {SkinType::FaceAdd, Field("_faceAddLoadedSound").As<Ref<PlayAudio>>()},
        {SkinType::Weapon, Field("_weaponLoadedSound").As<Ref<PlayAudio>>()},
        {SkinType::SkinColor, Field("_skinColorChangedSound").As<Ref<PlayAudio>>()}};
    std::map<SkinType, Ref<PlayAudio>> _colorSounds{
        {SkinType::Hair, Field("_hairColorChangedSound").As<Ref<PlayAudio>>()},
        {SkinType::FaceAdd, Field("_faceAddColorChangedSound").As<Ref<PlayAudio>>()}};

    std::map<SkinType, Known> _known;
    bool _hasPlayed = false;
};

}  // namespace Velmora
