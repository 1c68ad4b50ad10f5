#pragma once
#include "client/shell/panels/GamePanel.h"
#include "framework/ui/lists/ScrolledSlots.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/model/guild/Guilds.h"

namespace Velmora {

class GuildBanner;
class GuildBannerDisplay;

// A guild's name, description, required level and type: the second step of a founding, or the own guild's to change.
class GuildCreatePanel : public GamePanel {
public:
    struct Config {
        bool IsEditMode = false;
        std::shared_ptr<Bridge::GuildBannerLook> GuildBannerLook = {};  // of a founding; shared with the editors
        Callback<> OnClose = {};
    };
    PanelType Type() const override { return PanelType::GuildCreate; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void Close() override;
    void CloseGuildCreate();  // the banner's step too

    void CreateGuild();
    void UpdateGuild();
    void EditGuildBanner();
    void ChooseReqLevel();  // opens the list, or closes it
    void ChooseGuildType();
    void OnClickBlocker() { CloseLists(); }

protected:
    void OnEnable() override;
    void OnDisable() override { CloseLists(); }

private:
    void ValuesChanged();
    void ShowBanner();
    void ShowOptions();
    void Toggle(MultiSwitch& list);
    void CloseLists();
    template <class Option>
    void ListOptions(ScrolledSlots& list, const std::vector<Option>& options, Option& chosen);
    void OnGuildUpdated(bool isAccepted);

    Ref<InputField> _nameInput = Field("_nameInput"), _descriptionInput = Field("_descriptionInput");
    Ref<TextSetter> _nameCharacterLimitText = Field("_nameCharacterLimitText");
    Ref<TextSetter> _descriptionCharacterLimitText = Field("_descriptionCharacterLimitText");
    Ref<MultiSwitch> _createSwitch = Field("_createSwitch");    // 1: the guild can be founded, or saved
    int _minGuildNameLength = Field("_minGuildNameLength", 3);  // a name must be longer
    Ref<TextSetter> _guildCreateCost = Field("_guildCreateCost", Optional), _ownGems = Field("_ownGems", Optional);
    Ref<MultiSwitch> _leavesGuild = Field("_leavesGuild", Optional);  // 1: a founding costs the present guild
    Ref<TextSetter> _formerGuild = Field("_formerGuild", Optional);   // its name
    Ref<MultiSwitch> _editMode = Field("_editMode");
    Ref<GuildBanner> _guildBanner = Field("_guildBanner", Optional);
    Ref<GuildBannerDisplay> _guildBannerAnimated = Field("_guildBannerAnimated", Optional);
    Ref<TextSetter> _requiredLevelLabel = Field("_requiredLevelLabel"), _guildTypeLabel = Field("_guildTypeLabel");
    Ref<MultiSwitch> _chooseReqLevelSwitch = Field("_chooseReqLevelSwitch");
    Ref<MultiSwitch> _chooseGuildTypeSwitch = Field("_chooseGuildTypeSwitch");
    Ref<ScrolledSlots> _requiredLevels = Field("_requiredLevels"), _guildTypeSlots = Field("_guildTypeSlots");
    Ref<MultiSwitch> _blocker = Field("_blocker");  // behind an open list

    bool _isEditMode = false;
    std::shared_ptr<Bridge::GuildBannerLook> _newGuildBanner;
    Callback<> _onClose;
    int _reqLevel = 0;
    GuildType _guildType = GuildType::Open;
};

class GuildEditPanel : public GuildCreatePanel {
public:
    PanelType Type() const override { return PanelType::GuildEdit; }
};

}  // namespace Velmora
