#pragma once
#include "client/hero/editor/HeroEditPanel.h"
#include "client/hero/figure/HeroRenderer.h"
#include "framework/ui/texts/GenericTimerBehaviour.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

// Velmora's look editor. The device keeps a look for each gender. One tab has the mounts. A mount is ridden, tried on
// (List.Chosen) or being activated (List.IsActivating).
class VLHeroEditPanel : public HeroEditPanel {
public:
    void SetGender(bool isMale);
    void OnClickActivateMount();  // asks first while another one runs
    void ActivateMount();

private:
    void OnEnable() override;
    std::uint64_t GetEquippedSkin(SkinType element) const override;
    void AnimateHeroView(SkinType element, bool hasMount) override;
    void Show(SkinType element) override;
    void SetupSlots(const SkinList& items, SkinType element) override;
    void SelectedElement(SkinType element, EntryKey entry) override;
    void UpdateLook() override;

    void FillGapsByChance();
    bool IsMountTab() const;
    bool IsTryingOnMount() const { return IsMountTab() && List.Chosen; }
    Bridge::PlayerMount ShownMount() const { return IsMountTab() ? List.ShownMount() : RiddenMount(); }
    void RefreshMountPanel();
    void ShowBonuses(const Bridge::StaticSkin* mount);

    Ref<TextSetter> _bonusValue = Field("_bonusValue", Optional);
    Ref<MultiSwitch> _bonusIconSwitch = Field("_bonusIconSwitch", Optional);  // attack, gift, experience
    Ref<MultiSwitch> _bonusActiveSwitch = Field("_bonusActiveSwitch", Optional);
    Ref<GenericTimerBehaviour> _mountTimer = Field("_mountTimer");
    Ref<MultiSwitch> _genderSelected = Field("_genderSelected");
    Ref<TextSetter> _attackBonus = Field("_attackBonus");
    Ref<TextSetter> _giftBonus = Field("_giftBonus");
    Ref<TextSetter> _xpBonus = Field("_xpBonus");
    Ref<TextSetter> _duration = Field("_duration");
    Ref<MultiSwitch> _isMountSwitch = Field("_isMountSwitch");
    Ref<MultiSwitch> _activateButtonSwitch = Field("_activateButtonSwitch");
    Ref<HeroRenderer> _heroRenderer = Field("_heroRenderer");
};

}  // namespace Velmora
