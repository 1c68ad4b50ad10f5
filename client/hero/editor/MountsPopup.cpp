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
    Listen<Bridge::SkinsInventory>(&MountsPopup::SetupSlots);
    GameServices::LocalData()->HeroEditPanelSeenTs.Set(GameServices::GetCurrentTimestamp());
    _mounts.Reset();
    _list.Forget();
    RefreshStats();
    SetupSlots();
}

void MountsPopup::SetupSlots() {
    const SkinList items = BestFirst(SkinType::Mount, PlayerGender::Male);
    _anyItemsToShowSwitch->SetState(!items.empty());
    _list.Show(*_slots, items, _mounts.ShownId(), Late(&MountsPopup::Select));
}

void MountsPopup::Select(EntryKey entry) {
    _mounts.Toggle(entry, _list);
    RefreshStats();
    SetupSlots();
}

void MountsPopup::RefreshStats() {
    _activateButtonSwitch->SetState(_mounts.Selected &&
                                    (!_mounts.Stored || _mounts.Stored->Id.Value != _mounts.Selected->Id.Value));
    const Bridge::PlayerMount shown = _mounts.Shown().value_or(Bridge::PlayerMount());
    const bool isActive = shown.IsActive(GameServices::GetCurrentTimestamp());
    const auto item = isActive ? GameServices::Data()->StaticSkins.Get(shown.Id.Value) : nullptr;
    _hasChosenSwitch->SetState(item != nullptr);
    _mount->Setup(shown);
    ShowIfAny(*_attackBonus, item ? item->AttackBonus.Value : 0);
    ShowIfAny(*_giftBonus, item ? item->GiftBonus.Value : 0);
    ShowIfAny(*_duration, item ? item->BonusDuration.Value : 0);
}

void MountsPopup::OnClickActivateMount() {
    if (!_mounts.Selected) return;
    const auto answered = [this, former = _mounts](bool isAccepted) {
        if (isAccepted) return;
        _mounts = former;
        RefreshStats();
        SetupSlots();
    };
    PlayerActions& actions = GameServices::Game()->PlayerActions;
    actions.EndMountPreview();
    actions.ActivateMount(_mounts.Selected->Id.Value, LateUntilDisabled(answered));
    _activateButtonSwitch->SetState(false);
    _mounts.Stored = _mounts.Selected;
    _list.SelectedItem.reset();
}

}  // namespace Velmora
