/*
 * Shows the player's mounts, lets one be tried on and asks for its activation. Taps, changes of
 * the inventory and answers to a request lead to Refresh, which fills the list before the stats
 * because filling it settles the choice that they read.
 */
#include "client/hero/editor/MountsPopup.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"

namespace Velmora {

namespace {

const Registered<MountsPopup> registered{{"OnClickActivateMount", &MountsPopup::OnClickActivateMount}};

void ShowIfAny(TextSetter& label, auto value) {
    label.SetText(value);
    label.Object().SetActive(value > 0);
}

}  // namespace

void MountsPopup::OnEnable() {
    Listen<Bridge::SkinsInventory>(&MountsPopup::Refresh);
    GameServices::LocalData()->HeroEditPanelSeenTs.Set(GameServices::GetCurrentTimestamp());
    // Cleared before Refresh, so the popup opens on the ridden mount.
    _list.Chosen.reset();
    Refresh();
}

void MountsPopup::Refresh() {
    const SkinList items = BestFirst(SkinType::Mount, PlayerGender::Male);
    _anyItemsToShowSwitch->SetState(!items.empty());
    _list.Show(*_slots, items, _list.ShownMount().Id.Value, Late(&MountsPopup::Select));
    RefreshStats();
}

void MountsPopup::Select(EntryKey entry) {
    _list.TryOnOrTakeOff(entry);
    Refresh();
}

void MountsPopup::RefreshStats() {
    const Bridge::PlayerMount shown = _list.ShownMount();
    // With mount 3 ridden, showing 3 turns the button off and showing 8 turns it on. With none
    // ridden or chosen both ids are 0, so it is off.
    _activateButtonSwitch->SetState(shown.Id.Value != RiddenMount().Id.Value && !_list.IsActivating());
    const auto item = GameServices::Data()->StaticSkins.Get(shown.Id.Value);
    _hasChosenSwitch->SetState(item != nullptr);
    _mount->Setup(shown);
    ShowIfAny(*_attackBonus, item ? item->AttackBonus.Value : 0);
    ShowIfAny(*_giftBonus, item ? item->GiftBonus.Value : 0);
    ShowIfAny(*_duration, item ? item->BonusDuration.Value : 0);
}

void MountsPopup::OnClickActivateMount() {
    if (!_list.Chosen) return;
    // The answer can come after the popup was closed, when there is nothing to redraw.
    _list.ActivateChosenMount(Late([this] {
        if (IsEnabled()) Refresh();
    }));
    // Takes the button away while the request runs; the list itself has not changed.
    RefreshStats();
}

}  // namespace Velmora
