/*
 * Draws the entries of the editor's lists and keeps their "new" badges right. A derived Setup
 * stores what the entry stands for and then calls the base one, which sets the marks and asks the
 * virtual IsNew for the badge. Select first has the derived class record the entry as seen, then
 * draws the badge again and calls the list back. Items and groups have their seen state in the
 * player's inventory, while a mount entry also carries a flag for its own copy.
 */
#include "client/hero/editor/HeroLookElements.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/ui/ILocalization.h"
#include "framework/ui/texts/TimeFormatter.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/rules/PlayerInventory.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

const Registered<HeroLookElement> element{Unnamed, {{"Select", &HeroLookElement::Select}}};
const Registered<BasicHeroLookElement> basicElement;
const Registered<HeroLookMount> mountElement;
const Registered<SkinGroupSlot> groupSlot;
const Registered<SkinGroupHeroLookElement> groupElement;

PlayerInventory& Inventory() { return GameServices::Game()->PlayerInventory(); }

}  // namespace

void HeroLookElement::Setup(const EntryMarks& marks, std::uint64_t tutorialTagSubId, Callback<> onSelected) {
    IsSelected = marks.IsSelected;
    _selectedSwitch->SetState(marks.IsSelected);
    _isActive->SetState(marks.IsActive);
    _onSelected = std::move(onSelected);
    // This calls into the derived class, which must have stored its item or group by now.
    _isNew->SetState(IsNew());
    if (_tutorialTag) _tutorialTag->SetupTag(fmt::format("_{}", tutorialTagSubId));
}

void HeroLookElement::Select() {
    OnSelectedInternal();
    _isNew->SetState(IsNew());
    // Comes last because the list may be rebuilt in answer, which sets its elements up again.
    _onSelected();
}

// ---- Items

void BasicHeroLookElement::Setup(std::shared_ptr<const Bridge::StaticSkin> item, const EntryMarks& marks,
                                 Callback<> onSelected, std::optional<std::uint64_t> tutorialTagCustomIndex) {
    Item = std::move(item);
    const SkinItemConfig config(ItemId(), 1);
    _slot->Setup(&config);
    HeroLookElement::Setup(marks, tutorialTagCustomIndex.value_or(ItemId()), std::move(onSelected));
    // An entry without an item is still set up, with id 0, before it is hidden.
    Object().SetActive(Item != nullptr);
}

std::uint64_t BasicHeroLookElement::ItemId() const { return Item ? Item->Id.Value : 0; }

bool BasicHeroLookElement::IsNew() const { return Inventory().IsItNewSkin(ItemId()); }

void BasicHeroLookElement::OnSelectedInternal() { Inventory().MarkSkinAsSeen(ItemId()); }

// ---- Mounts

void HeroLookMount::Setup(std::shared_ptr<const Bridge::StaticSkin> item, const EntryMarks& marks,
                          Callback<> onSelected, std::optional<std::uint64_t> tutorialTagCustomIndex) {
    // Set before the base call, in which IsNew already reads it.
    _isMountNew = marks.IsNewCopy;
    BasicHeroLookElement::Setup(std::move(item), marks, std::move(onSelected), tutorialTagCustomIndex);
    SetupTimer(marks.IsActive);
}

void HeroLookMount::SetupTimer(bool isActive) {
    const Bridge::PlayerMount& ridden = GameServices::Data()->Player.Mount;
    // The active mark alone is not enough: the id must also be that of the mount in the model,
    // whose end time the timer counts to.
    const bool isRunning = IsMount() && isActive && ItemId() == ridden.Id.Value;
    _timerProgressSwitch->SetState(IsMount());
    if (isRunning)
        _mountTimer->SetTimer(GameServices::GetCurrentTimestamp, ridden.ExpiredTime.Value);
    else
        _mountTimer->StopAndHideTimer();

    if (!_mountDuration) return;
    // The fixed duration and the running timer take turns.
    _mountDuration->Object().SetActive(!isRunning);
    // The catalogue gives hours, so a duration of 24 becomes 86400 seconds.
    const std::int64_t seconds = Item ? Item->BonusDuration.Value * TimeFormatter::SECONDS_PER_HOUR : 0;
    // The function holds only the seconds and looks up the localization each time it runs.
    _mountDuration->SetText([seconds] { return TimeFormatter::FormatToHumanReadable(seconds, 2, FindLocalization()); });
}

bool HeroLookMount::IsMount() const { return Item && Item->Type.Value == SkinType::Mount; }

bool HeroLookMount::IsNew() const { return IsMount() ? _isMountNew : BasicHeroLookElement::IsNew(); }

void HeroLookMount::OnSelectedInternal() {
    BasicHeroLookElement::OnSelectedInternal();
    // Clearing the flag makes the IsNew that follows in Select answer no, and keeps a second tap
    // from reporting the same copy again.
    if (std::exchange(_isMountNew, false)) Inventory().SetMountCopyAsSeen(Item.get());
}

// ---- Groups

void SkinGroupSlot::Setup(const Bridge::StaticSkinGroup& skinGroup) {
    _icon->Setup(skinGroup.IconAssetId.Value);
    // Group 3 gets the key T_SKIN_GROUP_3, with the catalogue's name passed along.
    _name->Setup(fmt::format("T_SKIN_GROUP_{}", skinGroup.Id.Value), skinGroup.Name.Value);
    _name->SetText();
}

void SkinGroupHeroLookElement::Setup(const Bridge::StaticSkinGroup& skinGroup, const EntryMarks& marks,
                                     Callback<> onSelected) {
    // Stored first, since the base Setup asks IsNew, which looks the group up by this id.
    _skinGroupId = skinGroup.Id.Value;
    _slot->Setup(skinGroup);
    HeroLookElement::Setup(marks, _skinGroupId, std::move(onSelected));
}

bool SkinGroupHeroLookElement::IsNew() const { return Inventory().IsItNewSkinGroup(_skinGroupId); }

void SkinGroupHeroLookElement::OnSelectedInternal() { Inventory().MarkSkinGroupAsSeen(_skinGroupId); }

}  // namespace Velmora
