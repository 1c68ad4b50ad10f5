#pragma once
#include "client/hero/figure/HeroRig.h"
#include "client/hero/figure/LoadedHeroElement.h"
#include "game/model/player/PlayerMount.h"
#include "game/model/player/PlayerSkin.h"

namespace Velmora {

class HeroLookChangedSounds;

// The rigged figure of one gender, which a HeroRenderer makes. It wears the look that was wanted last: it loads what
// differs and puts all of it on at once. While it is switched off, a change waits.
class HeroRendererInstance : public HeroRig {
public:
    void Setup(const Bridge::PlayerSkin& skin, const Bridge::PlayerMount& mount, std::int64_t playerId);
    void Clear();  // gives up a change that is still to come

    bool IsLoading() const { return _change.has_value(); }
    bool ElementsLoadedSuccessfully() const;
    bool UsesStandIns() const;  // shipped files of items, which sharper ones are to replace

    Ref<HeroLookChangedSounds> Sounds() const;

    bool DisableRenderingOnSetup = true;  // hidden during a change
    std::int64_t PlayerId = 0;            // for the log

protected:
    void OnEnable() override;

private:
    using Choices = std::vector<LoadedHeroElement::Choice>;
    struct Look {
        Bridge::PlayerSkin Skin;
        Bridge::PlayerMount Mount;
    };

    std::uint64_t WantedId(const LoadedHeroElement& element) const;
    Choices WantedChoices() const;
    bool IsChangeRequired() const;
    void ChangeIfRequired();
    Routine Dress();
    void TellSounds();

    Ref<MultiSwitch> _rendering = Field("_rendering");

    std::array<LoadedHeroElement, 8> _elements{
        LoadedHeroElement(SkinType::Armor), LoadedHeroElement(SkinType::ExtraSkin), LoadedHeroElement(SkinType::Hair),
        LoadedHeroElement(SkinType::Eyes),  LoadedHeroElement(SkinType::FaceAdd),   LoadedHeroElement(SkinType::Weapon),
        LoadedHeroElement(SkinType::Mount), LoadedHeroElement(SkinType::SkinColor)};
    std::optional<Look> _wanted;
    std::optional<Choices> _change;  // the look to change to, also while the change waits for OnEnable
    Latest _dressing;
    std::map<SkinType, Latest> _sharperFiles;
};

}  // namespace Velmora
