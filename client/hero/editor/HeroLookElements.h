// The entries of all lists of items, mounts and emojis. See Widgets/HeroEdit/Item.
#pragma once
#include "client/hero/editor/EditorRules.h"
#include "client/shell/rewards/ItemViews.h"
#include "client/shell/widgets/AssetImageLoader.h"
#include "client/tutorial/TutorialTag.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/GenericTimerBehaviour.h"

namespace Velmora {

namespace Bridge {
class StaticSkinGroup;
}

class HeroLookElement : public Component {
public:
    void Select();  // marks it as seen, then tells its list

    bool IsSelected = false;

protected:
    void Setup(const EntryMarks& marks, std::uint64_t tutorialTagSubId, Callback<> onSelected);
    virtual bool IsNew() const = 0;
    virtual void OnSelectedInternal() = 0;

private:
    Ref<MultiSwitch> _selectedSwitch = Field("_selectedSwitch");
    Ref<MultiSwitch> _isNew = Field("_isNew");
    Ref<MultiSwitch> _isActive = Field("_isActive", Optional);
    Ref<TutorialTag> _tutorialTag = Field("_tutorialTag", SameObject);
    Callback<> _onSelected;
};

// An item of the catalogue. Without one it is hidden.
class BasicHeroLookElement : public HeroLookElement {
public:
    // The tutorial's tag ends in the item's id, unless an index is given.
    virtual void Setup(std::shared_ptr<const Bridge::StaticSkin> item, const EntryMarks& marks,
                       Callback<> onSelected = {}, std::optional<std::uint64_t> tutorialTagCustomIndex = {});

protected:
    bool IsNew() const override;
    void OnSelectedInternal() override;
    std::uint64_t ItemId() const;

    std::shared_ptr<const Bridge::StaticSkin> Item;

private:
    Ref<SkinSlot> _slot = Field("_slot");
};

// Any item. Each copy of a mount can be new. A mount shows how long it lasts, or what is left while it is ridden.
class HeroLookMount : public BasicHeroLookElement {
public:
    void Setup(std::shared_ptr<const Bridge::StaticSkin> item, const EntryMarks& marks, Callback<> onSelected = {},
               std::optional<std::uint64_t> tutorialTagCustomIndex = {}) override;

private:
    bool IsNew() const override;
    void OnSelectedInternal() override;
    bool IsMount() const;
    void SetupTimer(bool isActive);

    Ref<GenericTimerBehaviour> _mountTimer = Field("_mountTimer");
    Ref<MultiSwitch> _timerProgressSwitch = Field("_timerProgressSwitch", Optional);
    Ref<TextSetter> _mountDuration = Field("_mountDuration", Optional);
    bool _isMountNew = false;
};

class SkinGroupSlot : public Component {
public:
    void Setup(const Bridge::StaticSkinGroup& skinGroup);

private:
    Ref<AssetImageLoader> _icon = Field("_icon");
    Ref<TextSetter> _name = Field("_name");
};

class SkinGroupHeroLookElement : public HeroLookElement {
public:
    void Setup(const Bridge::StaticSkinGroup& skinGroup, const EntryMarks& marks, Callback<> onSelected);

private:
    bool IsNew() const override;
    void OnSelectedInternal() override;

    Ref<SkinGroupSlot> _slot = Field("_slot");
    std::uint64_t _skinGroupId = 0;
};

}  // namespace Velmora
