// The views of an ItemSlot. A screen that only ever shows one kind of reward may hold that view alone.
#pragma once
#include "client/shell/rewards/ItemSlot.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/model/rewards/ItemConfig.h"

namespace Tessane {
class MultiSwitch;
}

namespace Velmora {

class AssetImageLoader;

// The kinds that are one number. Set up with another kind, it shows none.
template <class Kind>
class AmountItem : public ItemBase {
public:
    void Setup(const ItemConfig* config) override {
        const auto* own = dynamic_cast<const Kind*>(config);
        _amount->SetText(own ? std::optional(own->Amount) : std::nullopt);
        SetupExtensions(own);
    }
    bool IsValid(const ItemConfig* config) const override { return dynamic_cast<const Kind*>(config); }

private:
    Ref<TextSetter> _amount = Field("_amount");
};

class EnergyItem : public AmountItem<EnergyItemConfig> {};
class GemItem : public AmountItem<GemItemConfig> {};
class AttackPointsItem : public AmountItem<AttackPointsItemConfig> {};
class SeasonPointsItem : public AmountItem<SeasonPointsItemConfig> {};

// Experience. A share of the level is shown as the points that it comes to for this player.
class XpItem : public ItemBase {
public:
    void Setup(const ItemConfig* config) override;
    bool IsValid(const ItemConfig* config) const override;

private:
    Ref<TextSetter> _amount = Field("_amount");
};

// An item of the catalogue, with the icon for the player's gender. Switches itself off for one that is not listed.
class SkinSlot : public ItemBase {
public:
    enum class GenderMark { None, MaleOnly, FemaleOnly };  // the states of `_genderSwitch`

    void Setup(const ItemConfig* config) override;
    bool IsValid(const ItemConfig* config) const override;

private:
    Ref<AssetImageLoader> _icon = Field("_icon");
    Ref<MultiSwitch> _genderSwitch = Field("_genderSwitch");
    Ref<Label> _amount = Field("_amount");
};

}  // namespace Velmora
