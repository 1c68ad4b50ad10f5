#pragma once
#include "client/hero/editor/HeroLookMenuButton.h"
#include "client/hero/editor/HeroViewAnimation.h"
#include "client/hero/editor/ItemList.h"
#include "client/shell/panels/GamePanel.h"
#include "framework/ui/lists/ScrolledSlots.h"
#include "game/model/player/PlayerSkin.h"

#include <map>

namespace Velmora {

// Where players dress their hero: a tab for each kind of item, and its list. Each product derives its own.
// The model has each change at once. The server hears of the look only when the screen closes, changed or not.
class HeroEditPanel : public GamePanel {
public:
    PanelType Type() const override { return PanelType::HeroEdit; }

    void MarkSelected(const HeroLookMenuButton& selectedButton);
    void MarkSelected(std::vector<SkinType> group);  // shows the tab of the first
    void ChangeTapToCloseVisible(bool state) { _tapToCloseSwitch->SetState(state); }

protected:
    using StepsByItem = std::map<std::uint64_t, int>;

    void OnWake() override;
    void OnEnable() override;
    Routine GenerateHideTween() override;

    virtual StepsByItem HiddenInTutorial() const { return {{155, 15}}; }  // each until its step
    virtual std::uint64_t GetEquippedSkin(SkinType element) const { return PlayerSkin.GetSkinId(element); }
    virtual void AnimateHeroView(SkinType element, bool hasMount);
    virtual void Show(SkinType element);
    virtual void SetupSlots(const SkinList& items, SkinType element);
    virtual void SelectedElement(SkinType element, EntryKey entry);
    virtual void UpdateLook();

    void RefreshTabs();
    void ShowItems(SkinType element);
    SkinList GetItems(SkinType element) const { return Offered(BestFirst(element, PlayerSkin.GetGender())); }
    SkinList Offered(SkinList items) const;   // without those that the tutorial still hides
    std::uint64_t* WornId(SkinType element);  // null for what is no part of a look

    Ref<HeroViewAnimation> _heroViewAnimation = Field("_heroViewAnimation", Optional);
    Ref<MultiSwitch> _itemsSwitch = Field("_itemsSwitch");  // the number of entries
    std::vector<SkinType> LastSelected{Field("_initiallySelected", SkinType::Armor).As<SkinType>()};
    Bridge::PlayerSkin PlayerSkin;
    ItemList List;

private:
    std::vector<Ref<HeroLookMenuButton>> _buttons = Field("_buttons");
    Ref<ScrolledSlots> _slots = Field("_slots");
    Ref<MultiSwitch> _tapToCloseSwitch = Field("_tapToCloseSwitch");
};

}  // namespace Velmora
