/*
 * Edits a working copy of the player's look through tabs of items. OnEnable takes the copy from
 * the model, and a choice of tab runs through RefreshTabs, Show and ShowItems to SetupSlots, which
 * gives the entries a callback into SelectedElement. That writes the tapped id into the copy,
 * shows the list again and previews the look. GenerateHideTween hands over the copy to be kept.
 * Several of these steps are virtual, so a derived panel can extend one and still use the rest of
 * the path.
 */
#include "client/hero/editor/HeroEditPanel.h"

#include "client/shell/GameServices.h"
#include "engine/input/Button.h"
#include "framework/ui/tutorial/TutorialManager.h"
#include "game/model/Root.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"

#include <algorithm>

namespace Velmora {

void HeroEditPanel::OnWake() {
    for (const auto& tab : _buttons) Listen(tab->Object().Get<Button>()->OnClick, [this, tab] { MarkSelected(*tab); });
}

void HeroEditPanel::OnEnable() {
    Listen<Bridge::SkinsInventory>(&HeroEditPanel::RefreshTabs);
    Listen<TutorialStoppedEventData>(&HeroEditPanel::RefreshTabs);
    GameServices::LocalData()->HeroEditPanelSeenTs.Set(GameServices::GetCurrentTimestamp());
    // Must come before UpdateLook and RefreshTabs, which both read the copy.
    PlayerSkin = GameServices::Data()->Player.Skin.Value;
    List.Chosen.reset();
    UpdateLook();
    RefreshTabs();
}

// This is not done in Close, which is not called when another screen takes the place of this one.
Routine HeroEditPanel::GenerateHideTween() {
    GameServices::Game()->PlayerActions.KeepLook(PlayerSkin);
    GameServices::Game()->PlayerActions.EndMountPreview();
    return GamePanel::GenerateHideTween();
}

// ---- Tabs

void HeroEditPanel::MarkSelected(const HeroLookMenuButton& selectedButton) {
    // A tap on the open tab ends here, so its chosen entry is not lost.
    if (selectedButton.Element() != LastSelected) MarkSelected(selectedButton.Element());
}

void HeroEditPanel::MarkSelected(std::vector<SkinType> group) {
    // The entry belongs to the old tab's list, by index and id, and means nothing in the next one.
    List.Chosen.reset();
    LastSelected = std::move(group);
    RefreshTabs();
}

void HeroEditPanel::RefreshTabs() {
    if (LastSelected.empty()) Services::Log().Warning("no buttons selections, shouldn't be here");
    // The first kind of a group decides. For {Hair, Eyes} the list shows Hair, and the tabs whose
    // kinds include Hair are marked.
    const SkinType element = LastSelected.empty() ? SkinType::None : LastSelected.front();
    for (const auto& tab : _buttons) tab->MarkSelected(std::ranges::count(tab->Element(), element) > 0);
    Show(element);
}

void HeroEditPanel::Show(SkinType element) {
    AnimateHeroView(element, /*hasMount=*/false);
    ShowItems(element);
}

void HeroEditPanel::AnimateHeroView(SkinType element, bool hasMount) {
    using enum SkinType;
    if (!_heroViewAnimation) return;
    if (element == SkinColor || element == Hair || element == FaceAdd || element == Eyes)
        _heroViewAnimation->ShowFace(hasMount);
    else
        _heroViewAnimation->ShowNormal();
}

// ---- The list

void HeroEditPanel::ShowItems(SkinType element) {
    const SkinList items = GetItems(element);
    _itemsSwitch->SetState(items.size());
    SetupSlots(items, element);
}

SkinList HeroEditPanel::Offered(SkinList items) const {
    const auto tutorials = GameServices::TryGetService<Tessane::TutorialManager>();
    // With the table of this class, item 155 is taken out while the tutorial says that step 15
    // still hides it. Without a tutorial service the list stays whole.
    for (const auto& hidden : HiddenInTutorial())
        if (tutorials && tutorials->ShouldBeHidden(hidden.second, -1))
            std::erase_if(items, [&](const auto& item) { return item->Id.Value == hidden.first; });
    return items;
}

void HeroEditPanel::SetupSlots(const SkinList& items, SkinType element) {
    List.Show(*_slots, items, GetEquippedSkin(element),
              Late([this, element](EntryKey entry) { SelectedElement(element, entry); }));
}

void HeroEditPanel::SelectedElement(SkinType element, EntryKey entry) {
    // The exchange stores the new id and returns the old one. With 7 worn, a tap on 7 returns
    // here, while a tap on 9 stores 9, gets 7 back and goes on. A kind without a place in the look
    // skips the test.
    if (std::uint64_t* worn = WornId(element); worn && std::exchange(*worn, entry.ItemId) == entry.ItemId) return;
    // Set before Show, because ItemList::Show takes it as the tapped entry and then works it out
    // anew.
    List.Chosen = entry;
    Show(element);
    UpdateLook();
}

std::uint64_t* HeroEditPanel::WornId(SkinType element) {
    switch (element) {
        case SkinType::SkinColor: return &PlayerSkin.SkinColorId;
        case SkinType::Hair: return &PlayerSkin.HairId;
        case SkinType::FaceAdd: return &PlayerSkin.FaceAddId;
        case SkinType::Eyes: return &PlayerSkin.EyesId;
        case SkinType::Armor: return &PlayerSkin.ArmorId;
        case SkinType::Weapon: return &PlayerSkin.WeaponId;
        default: return nullptr;
    }
}

void HeroEditPanel::UpdateLook() { GameServices::Game()->PlayerActions.PreviewLook(PlayerSkin); }

}  // namespace Velmora
