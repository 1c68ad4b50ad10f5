#pragma once
#include "client/hero/editor/EmojisEditor.h"
#include "client/hero/editor/HeroEditPanel.h"
#include "client/hero/figure/SkarrowDataLoader.h"

namespace Velmora {

// Kestrow's look editor. It opens on the groups of characters; a drawer has the characters of one, and the device
// remembers who was chosen in each. One more tab edits the emojis.
class DrevikHeroEditPanel : public HeroEditPanel {
public:
    enum class DisplayMode { Default, SkinGroupsTab, SkinsDrawer, EmojiTab };

    void ToggleSkinsDrawer();
    void RevertSkinDrawer();  // closes the drawer, and brings back the character that the group had before
    void SelectSkin(std::uint64_t itemId, int index);

private:
    void OnEnable() override;
    StepsByItem HiddenInTutorial() const override { return {{486, 15}, {499, 15}, {507, 15}}; }
    void SetupSlots(const SkinList& items, SkinType element) override;
    void UpdateLook() override;

    void SetDisplayMode(DisplayMode mode);
    void SetupSkinGroupsTab(const SkinList& items);
    void SelectSkinGroup(std::uint64_t skinGroupId);
    void SetupSkinDrawer();

    Ref<SkarrowDataLoader> _skarrowDataLoader = Field("_skarrowDataLoader");
    Ref<MultiSwitch> _contentDisplayMode = Field("_contentDisplayMode");
    Ref<ScrolledSlots> _skarrowSkins = Field("_skarrowSkins");
    Ref<ScrolledSlots> _skarrowSkinGroups = Field("_skarrowSkinGroups");
    Ref<EmojisEditor> _emojisEditor = Field("_emojisEditor");

    std::uint64_t _currentSkinGroupId = 0;
    DisplayMode _currentDisplayMode = DisplayMode::Default;
    std::uint64_t _skinBeforeEdit = 0;  // when the drawer was opened; 0: the group had nobody
};

}  // namespace Velmora
