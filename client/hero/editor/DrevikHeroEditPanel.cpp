/*
 * Adds groups of characters, a drawer for one group and an emoji tab to the look editor of
 * HeroEditPanel. SetupSlots picks the view by item type and, for characters, by the display mode;
 * the remaining types go on to the base class. A tap on a group selects its remembered character,
 * while a tap in the drawer also changes what is remembered. The views share _currentSkinGroupId:
 * the groups tab sets it, and the drawer lists, remembers and reverts within that group.
 */
#include "client/hero/editor/DrevikHeroEditPanel.h"

#include "client/hero/editor/HeroLookElements.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"

#include <algorithm>

namespace Velmora {

namespace {

const Registered<DrevikHeroEditPanel> registered{{"ToggleSkinsDrawer", &DrevikHeroEditPanel::ToggleSkinsDrawer},
                                                 {"RevertSkinDrawer", &DrevikHeroEditPanel::RevertSkinDrawer}};

SkinList CharactersOf(std::uint64_t skinGroupId) {
    return GameServices::Game()->PlayerInventory().GetSkins(SkinType::SkinColor, /*disableStacking=*/true,
                                                            PlayerGender::Male, skinGroupId);
}

// Gives 0 for an item that the static data do not have, as for one without a group.
std::uint64_t GroupOf(std::uint64_t itemId) {
    const auto item = GameServices::Data()->StaticSkins.Get(itemId);
    return item ? item->SkinGroup.Value : 0;
}

void Remember(std::uint64_t skinGroupId, std::uint64_t itemId) {
    GameServices::LocalData()->LastSelectedSkinsWithinSkinGroups.Modify(
        [&](auto& chosen) { chosen[skinGroupId] = itemId; });
}

// The character that was chosen last in the group, or else its first. 0: the group has nobody.
std::uint64_t GetCurrentItem(std::uint64_t skinGroupId) {
    const SkinList characters = CharactersOf(skinGroupId);
    if (characters.empty()) return 0;
    const auto& chosen = GameServices::LocalData()->LastSelectedSkinsWithinSkinGroups.Get();
    // A remembered character counts only while it is still among the group's characters in the
    // inventory. Otherwise the first one is taken and remembered in its place.
    if (const auto found = chosen.find(skinGroupId); found != chosen.end())
        if (std::ranges::count(characters, found->second, [](const auto& item) { return item->Id.Value; }) > 0)
            return found->second;
    Remember(skinGroupId, characters.front()->Id.Value);
    return characters.front()->Id.Value;
}

}  // namespace

void DrevikHeroEditPanel::OnEnable() {
    // The mode outlives a visit to the panel. If it were not reset before the base class runs, a
    // SetupSlots from there could still fill the drawer.
    SetDisplayMode(DisplayMode::SkinGroupsTab);
    LastSelected = {SkinType::SkinColor};
    HeroEditPanel::OnEnable();
    // The character may have been chosen on another device, and "revert" must bring it back all the same.
    if (_currentSkinGroupId != 0) Remember(_currentSkinGroupId, PlayerSkin.SkinColorId);
}

void DrevikHeroEditPanel::SetDisplayMode(DisplayMode mode) {
    // The enum value is used directly as the switch's state, so the order of DisplayMode has to
    // match the states in the template.
    _currentDisplayMode = mode;
    _contentDisplayMode->SetState(mode);
}

void DrevikHeroEditPanel::SetupSlots(const SkinList& items, SkinType element) {
    if (element == SkinType::Emoji) {
        SetDisplayMode(DisplayMode::EmojiTab);
        _emojisEditor->Setup();
    } else if (element != SkinType::SkinColor) {
        SetDisplayMode(DisplayMode::Default);
        HeroEditPanel::SetupSlots(items, element);
    } else if (_currentDisplayMode == DisplayMode::SkinsDrawer) {
        // A refresh while the drawer is open fills it again. The given items are not used, because
        // the drawer makes its own list for the current group.
        SetupSkinDrawer();
    } else {
        SetupSkinGroupsTab(items);
    }
}

void DrevikHeroEditPanel::UpdateLook() {
    _skarrowDataLoader->Load(PlayerSkin, /*playerId=*/0, RenderContext::GeneralView);
    HeroEditPanel::UpdateLook();
}

// ---- The groups

void DrevikHeroEditPanel::SetupSkinGroupsTab(const SkinList& items) {
    SetDisplayMode(DisplayMode::SkinGroupsTab);
    std::vector<std::shared_ptr<const Bridge::StaticSkinGroup>> groups;
    // Each group is listed once, in the order in which its first character appears; items without
    // a known group are left out. Group ids 7, 7, 0, 9 give 7 and 9.
    for (const auto& item : items) {
        const std::uint64_t id = item->SkinGroup.Value;
        const auto group = id != 0 ? GameServices::Data()->StaticSkinGroups.GetOrDefault(id) : nullptr;
        if (group && std::ranges::count(groups, group) == 0) groups.push_back(group);
    }
    _itemsSwitch->SetState(groups.size());
    // The current group follows the character being worn, so the drawer opens on that one's group.
    _currentSkinGroupId = GroupOf(PlayerSkin.SkinColorId);
    _skarrowSkinGroups->RebuildSlots(static_cast<int>(groups.size()), [&](SkinGroupHeroLookElement& slot, int index) {
        // Copied for the callback, which can run after the local list of groups is gone.
        const std::uint64_t id = groups[index]->Id.Value;
        slot.Setup(*groups[index], {.IsSelected = id == _currentSkinGroupId},
                   Late([this, id] { SelectSkinGroup(id); }));
    });
}

void DrevikHeroEditPanel::SelectSkinGroup(std::uint64_t skinGroupId) {
    const std::uint64_t id = GetCurrentItem(skinGroupId);
    // A group with nobody in it leaves both the selection and the current group as they were.
    if (id == 0) return;
    _currentSkinGroupId = skinGroupId;
    const SkinList characters = CharactersOf(skinGroupId);
    // The id was taken from this same list of characters, so the search finds it and the
    // difference is a valid index.
    const auto place = std::ranges::find(characters, id, [](const auto& item) { return item->Id.Value; });
    SelectedElement(SkinType::SkinColor, {static_cast<int>(place - characters.begin()), id});
}

// ---- The drawer

void DrevikHeroEditPanel::SetupSkinDrawer() {
    const SkinList items = Offered(BestFirst(SkinType::SkinColor, PlayerGender::Male, _currentSkinGroupId));
    _itemsSwitch->SetState(items.size());
    // The tutorial points at number 1. This is a character that the hero is not yet, if the group has one.
    const auto isWorn = [this](const auto& item) { return item->Id.Value == PlayerSkin.SkinColorId; };
    const auto other = std::ranges::find_if_not(items, isWorn);
    // If the worn character comes first and another follows, this is 1. If there is no other, or
    // the list is empty, it falls back to 0.
    const auto pointedAt = other == items.end() ? 0 : other - items.begin();
    _skarrowSkins->RebuildSlots(static_cast<int>(items.size()), [&](BasicHeroLookElement& slot, int index) {
        const std::uint64_t id = items[index]->Id.Value;
        slot.Setup(items[index], {.IsSelected = isWorn(items[index])},
                   Late([this, id, index] { SelectSkin(id, index); }), index == pointedAt);
    });
}

void DrevikHeroEditPanel::SelectSkin(std::uint64_t itemId, int index) {
    // The item is stored under the current group, so it has to belong to that group.
    // GetCurrentItem would pass over a character from another one.
    Remember(_currentSkinGroupId, itemId);
    SelectedElement(SkinType::SkinColor, {index, itemId});
}

void DrevikHeroEditPanel::ToggleSkinsDrawer() {
    if (_currentDisplayMode == DisplayMode::SkinsDrawer) {
        // The mode has to change before Show: with SkinsDrawer still set, SetupSlots would fill
        // the drawer instead of the groups.
        SetDisplayMode(DisplayMode::SkinGroupsTab);
        Show(SkinType::SkinColor);
    } else {
        // Read before anything in the drawer can be tapped, because SelectSkin replaces the
        // remembered character that this returns.
        _skinBeforeEdit = GetCurrentItem(_currentSkinGroupId);
        SetDisplayMode(DisplayMode::SkinsDrawer);
        SetupSkinDrawer();
    }
}

void DrevikHeroEditPanel::RevertSkinDrawer() {
    // The toggle at the end would open a closed drawer, so this goes on only with an open one.
    if (_currentDisplayMode != DisplayMode::SkinsDrawer) return;
    // Selecting the earlier character also puts it back as the one remembered for the group. With
    // 0 there is nobody to bring back, and the drawer just closes.
    if (_skinBeforeEdit != 0) SelectSkin(_skinBeforeEdit, 0);
    ToggleSkinsDrawer();
}

}  // namespace Velmora
