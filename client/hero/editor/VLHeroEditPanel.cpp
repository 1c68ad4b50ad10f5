#include "client/hero/editor/VLHeroEditPanel.h"

#include "client/hero/editor/ConfirmMountChangePanel.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/base/Chance.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"

#include <algorithm>
#include <fmt/format.h>

namespace Velmora {

namespace {

const Registered<VLHeroEditPanel> registered{{"SetGender", &VLHeroEditPanel::SetGender},
                                             {"OnClickActivateMount", &VLHeroEditPanel::OnClickActivateMount}};

auto& StoredLook(PlayerGender gender) {
    LocalDataManager& settings = *GameServices::LocalData();
    return gender == PlayerGender::Male ? settings.MaleLook : settings.FemaleLook;
}

// Not what the editor has stored: nobody tells it how long a mount lasts that was activated here.
bool IsMountRunning() { return GameServices::Data()->Player.Mount.IsActive(GameServices::GetCurrentTimestamp()); }

}  // namespace

void VLHeroEditPanel::OnEnable() {
    _mounts.Reset();
    HeroEditPanel::OnEnable();
    _genderSelected->SetState(PlayerSkin.GetGender());
}

std::uint64_t VLHeroEditPanel::GetEquippedSkin(SkinType element) const {
    return element == SkinType::Mount ? _mounts.ShownId() : HeroEditPanel::GetEquippedSkin(element);
}

void VLHeroEditPanel::Show(SkinType element) {
    if (element != SkinType::Mount) _mounts.Selected = _mounts.Stored;
    AnimateHeroView(element, _mounts.Shown().has_value());
    ShowItems(element);
}

void VLHeroEditPanel::AnimateHeroView(SkinType element, bool hasMount) {
    if (element == SkinType::Mount && hasMount && _heroViewAnimation)
        _heroViewAnimation->ShowMountStats();
    else
        HeroEditPanel::AnimateHeroView(element, hasMount);
}

void VLHeroEditPanel::SetupSlots(const SkinList& items, SkinType element) {
    HeroEditPanel::SetupSlots(items, element);
    GameServices::Game()->PlayerActions.PreviewMount(_mounts.Selected);
    UpdateLook();
    RefreshMountPanel();
}

void VLHeroEditPanel::SelectedElement(SkinType element, EntryKey entry) {
    if (element != SkinType::Mount) return HeroEditPanel::SelectedElement(element, entry);
    _mounts.Toggle(entry, List);
    Show(element);
}

void VLHeroEditPanel::UpdateLook() {
    const Bridge::Player& player = GameServices::Data()->Player;
    _heroRenderer->Setup(PlayerSkin, player.ForcedMount.value_or(player.Mount), /*playerId=*/0);
    HeroEditPanel::UpdateLook();
}

// ---- Gender

void VLHeroEditPanel::SetGender(bool isMale) {
    const PlayerGender gender = isMale ? PlayerGender::Male : PlayerGender::Female;
    if (gender == PlayerSkin.GetGender()) return;
    List.SelectedItem.reset();
    const auto left = PlayerSkin.GetRawData();
    StoredLook(PlayerSkin.GetGender()).Set(std::vector(left.begin(), left.end()));

    const auto& stored = StoredLook(gender).Get();
    PlayerSkin = {};
    if (stored && stored->size() >= left.size()) PlayerSkin.Load(*stored);
    PlayerSkin.Gender = static_cast<std::uint64_t>(gender);
    FillGapsByChance();

    UpdateLook();
    _genderSelected->SetState(gender);
    RefreshTabs();
}

// Also what he has lost since: the server would refuse the whole look.
void VLHeroEditPanel::FillGapsByChance() {
    using enum SkinType;
    for (const SkinType element : {SkinColor, Hair, FaceAdd, Eyes, Armor, Weapon}) {
        std::uint64_t& worn = *WornId(element);
        const SkinList items = GetItems(element);
        if (std::ranges::any_of(items, [worn](const auto& item) { return item->Id.Value == worn; })) continue;
        worn = items.empty() ? 0 : items[Chance::Below(items.size())]->Id.Value;
    }
}

// ---- Mounts

void VLHeroEditPanel::OnMountEnded() {
    if (!IsTryingOnMount()) _mounts.Selected.reset();
    _mounts.Stored.reset();
    RefreshTabs();
}

bool VLHeroEditPanel::IsMountTab() const { return std::ranges::count(LastSelected, SkinType::Mount) > 0; }

bool VLHeroEditPanel::IsTryingOnMount() const {
    return IsMountTab() && _mounts.Selected && (!_mounts.Stored || List.SelectedItem != List.ActiveItem);
}

void VLHeroEditPanel::RefreshMountPanel() {
    const auto data = GameServices::Data();
    _activateButtonSwitch->SetState(IsTryingOnMount());
    _isMountSwitch->SetState(IsMountTab() && _mounts.Shown());

    const auto mount = data->StaticSkins.Get(_mounts.ShownId());
    ShowBonuses(mount.get());

    const bool isRunning = IsMountRunning();
    if (!isRunning) {
        _mountTimer->StopAndHideTimer();
    } else {  // also behind another one's duration: it leaves the editor when its time is up
        _mountTimer->SetTimer(GameServices::GetCurrentTimestamp, data->Player.Mount.ExpiredTime.Value,
                              LateUntilDisabled(&VLHeroEditPanel::OnMountEnded));
    }
    _duration->SetText(fmt::format("{}:00:00", mount ? mount->BonusDuration.Value : 0));
    _bonusActiveSwitch->SetState(isRunning && !IsTryingOnMount());
}

void VLHeroEditPanel::ShowBonuses(const Bridge::StaticSkin* mount) {
    using Skin = Bridge::StaticSkin;
    for (const auto& [label, bonus] : {std::pair(_attackBonus, &Skin::AttackBonus),
                                       std::pair(_giftBonus, &Skin::GiftBonus), std::pair(_xpBonus, &Skin::XpBonus)}) {
        const float value = mount ? (mount->*bonus).Value : 0;
        label->Object().SetActive(value > 0);
        if (value > 0 && _bonusValue) _bonusValue->SetText(value);
    }
    if (mount && mount->GetBonusType() != Skin::BonusType::None)
        _bonusIconSwitch->SetState(static_cast<int>(mount->GetBonusType()) - 1);
}

void VLHeroEditPanel::OnClickActivateMount() {
    if (!_mounts.Selected) return;
    if (!IsMountRunning()) return ActivateMount();
    PanelsManager::Show(PanelType::ConfirmMountChangePanel,
                        ConfirmMountChangePanel::Config{.ChangeMountAction = Late(&VLHeroEditPanel::ActivateMount),
                                                        .ChosenMount = *_mounts.Selected});
}

void VLHeroEditPanel::ActivateMount() {
    if (!_mounts.Selected) return;
    const auto answered = [this, former = _mounts](bool isAccepted) {
        if (isAccepted) return GameServices::Game()->PlayerInventory().RemoveMountSeenCopy(former.Selected->Id.Value);
        if (!IsEnabled()) return;
        _mounts = former;
        RefreshTabs();
    };
    PlayerActions& actions = GameServices::Game()->PlayerActions;
    actions.EndMountPreview();
    actions.ActivateMount(_mounts.Selected->Id.Value, Late(answered));

    _activateButtonSwitch->SetState(false);
    _mounts.Stored = std::exchange(_mounts.Selected, std::nullopt);
    List.ActiveItem = std::exchange(List.SelectedItem, std::nullopt);
}

}  // namespace Velmora
