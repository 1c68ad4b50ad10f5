/*
 * Adds mounts and a change of gender to the look editor. The base class still drives tabs and
 * lists, while the overrides bring the shown mount into the equipped id, the framing, the renderer
 * and the mount panel. Activation starts at the button, passes through a confirmation if a mount
 * is already ridden, and ends in ActivateMount, whose answer refreshes the tabs. A change of
 * gender puts the current look into local data and takes out the other one.
 */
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

}  // namespace

void VLHeroEditPanel::OnEnable() {
    HeroEditPanel::OnEnable();
    // Reads the look that the base call has just loaded.
    _genderSelected->SetState(PlayerSkin.GetGender());
}

std::uint64_t VLHeroEditPanel::GetEquippedSkin(SkinType element) const {
    return element == SkinType::Mount ? ShownMount().Id.Value : HeroEditPanel::GetEquippedSkin(element);
}

void VLHeroEditPanel::Show(SkinType element) {
    // Replaces the base version, which reports that there is no mount.
    AnimateHeroView(element, /*hasMount=*/ShownMount().Id.Value != 0);
    ShowItems(element);
}

void VLHeroEditPanel::AnimateHeroView(SkinType element, bool hasMount) {
    if (element == SkinType::Mount && hasMount && _heroViewAnimation)
        _heroViewAnimation->ShowMountStats();
    else
        HeroEditPanel::AnimateHeroView(element, hasMount);
}

void VLHeroEditPanel::SetupSlots(const SkinList& items, SkinType element) {
    // Goes first, because filling the list settles List.Chosen. The preview and the mount panel
    // have to follow it.
    HeroEditPanel::SetupSlots(items, element);
    GameServices::Game()->PlayerActions.PreviewMount(ShownMount());
    UpdateLook();
    RefreshMountPanel();
}

void VLHeroEditPanel::SelectedElement(SkinType element, EntryKey entry) {
    // A mount is no part of the look, and a second tap takes it off again. Show reaches
    // SetupSlots, which updates the preview and the look, so nothing more is needed below.
    if (element != SkinType::Mount) return HeroEditPanel::SelectedElement(element, entry);
    List.TryOnOrTakeOff(entry);
    Show(element);
}

void VLHeroEditPanel::UpdateLook() {
    _heroRenderer->Setup(PlayerSkin, ShownMount(), /*playerId=*/0);
    HeroEditPanel::UpdateLook();
}

// ---- Gender

void VLHeroEditPanel::SetGender(bool isMale) {
    const PlayerGender gender = isMale ? PlayerGender::Male : PlayerGender::Female;
    if (gender == PlayerSkin.GetGender()) return;
    const auto left = PlayerSkin.GetRawData();
    // The look is put away before PlayerSkin is overwritten.
    StoredLook(PlayerSkin.GetGender()).Set(std::vector(left.begin(), left.end()));

    const auto& stored = StoredLook(gender).Get();
    PlayerSkin = {};
    // A stored look that is shorter than the current raw data is passed over. If that data has 40
    // elements, a stored 32 are ignored and the look starts empty.
    if (stored && stored->size() >= left.size()) PlayerSkin.Load(*stored);
    // Must be set before the gaps are filled, since GetItems picks the items by this gender.
    PlayerSkin.Gender = static_cast<std::uint64_t>(gender);
    FillGapsByChance();

    UpdateLook();
    _genderSelected->SetState(gender);
    RefreshTabs();
}

// Also replaces items that the player has lost since. With one of them the server would refuse the whole look.
void VLHeroEditPanel::FillGapsByChance() {
    using enum SkinType;
    for (const SkinType element : {SkinColor, Hair, FaceAdd, Eyes, Armor, Weapon}) {
        // A reference into PlayerSkin, so that the assignment below changes the look itself.
        // WornId has a pointer for each of these six kinds.
        std::uint64_t& worn = *WornId(element);
        const SkinList items = GetItems(element);
        if (std::ranges::any_of(items, [worn](const auto& item) { return item->Id.Value == worn; })) continue;
        // An empty list leaves 0, as there is no item to draw from.
        worn = items.empty() ? 0 : items[Chance::Below(items.size())]->Id.Value;
    }
}

// ---- Mounts

bool VLHeroEditPanel::IsMountTab() const { return std::ranges::count(LastSelected, SkinType::Mount) > 0; }

void VLHeroEditPanel::RefreshMountPanel() {
    const auto mount = GameServices::Data()->StaticSkins.Get(ShownMount().Id.Value);
    _isMountSwitch->SetState(IsMountTab() && mount);
    _activateButtonSwitch->SetState(IsTryingOnMount() && !List.IsActivating());
    ShowBonuses(mount.get());
    // The catalogue's value is in whole hours: 24 reads 24:00:00, and no mount reads 0:00:00.
    _duration->SetText(fmt::format("{}:00:00", mount ? mount->BonusDuration.Value : 0));

    const Bridge::PlayerMount ridden = RiddenMount();
    const bool isRiding = ridden.Id.Value != 0;
    // While another mount is tried on, the bonuses on display are not the ones in force.
    _bonusActiveSwitch->SetState(isRiding && !IsTryingOnMount());
    // The timer runs even while another mount's duration hides it: when its time is up, the ridden mount leaves the
    // editor.
    if (isRiding)
        _mountTimer->SetTimer(GameServices::GetCurrentTimestamp, ridden.ExpiredTime.Value,
                              LateUntilDisabled(&VLHeroEditPanel::RefreshTabs));
    else
        _mountTimer->StopAndHideTimer();
}

void VLHeroEditPanel::ShowBonuses(const Bridge::StaticSkin* mount) {
    using Skin = Bridge::StaticSkin;
    for (const auto& [label, bonus] : {std::pair(_attackBonus, &Skin::AttackBonus),
                                       std::pair(_giftBonus, &Skin::GiftBonus), std::pair(_xpBonus, &Skin::XpBonus)}) {
        const float value = mount ? (mount->*bonus).Value : 0;
        label->Object().SetActive(value > 0);
        // The three bonuses share this label. With attack 0, gift 15 and xp 0 it reads 15; if
        // several are above 0, the last in the order of the loop stands.
        if (value > 0 && _bonusValue) _bonusValue->SetText(value);
    }
    // The switch has no state for None and counts from 0, so a type with the value 2 gives state
    // 1. Without a bonus type it keeps its last state.
    if (mount && mount->GetBonusType() != Skin::BonusType::None)
        _bonusIconSwitch->SetState(static_cast<int>(mount->GetBonusType()) - 1);
}

void VLHeroEditPanel::OnClickActivateMount() {
    if (!IsTryingOnMount()) return;
    // With no ridden mount there is none to replace, so no question is asked.
    if (RiddenMount().Id.Value == 0) return ActivateMount();
    PanelsManager::Show(PanelType::ConfirmMountChangePanel,
                        ConfirmMountChangePanel::Config{.ChangeMountAction = Late(&VLHeroEditPanel::ActivateMount),
                                                        .ChosenMount = ShownMount()});
}

void VLHeroEditPanel::ActivateMount() {
    // Tested again because the confirmation can call this later, when the choice may have changed,
    // and List.Chosen is read just below.
    if (!IsTryingOnMount()) return;
    // The id is copied now, since ActivateChosenMount may clear Chosen before it passes on the
    // answer. The seen copy is removed even if the panel is disabled by then; only the redraw
    // depends on that.
    List.ActivateChosenMount(Late([this, mount = List.Chosen->ItemId](bool isAccepted) {
        if (isAccepted) GameServices::Game()->PlayerInventory().RemoveMountSeenCopy(mount);
        if (IsEnabled()) RefreshTabs();
    }));
    // Turns the activate button off while the request runs.
    RefreshMountPanel();
}

}  // namespace Velmora
