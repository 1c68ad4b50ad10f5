#pragma once
#include "client/guild/search/GuildSlot.h"
#include "client/shell/panels/GamePanel.h"
#include "engine/input/InputField.h"
#include "framework/ui/lists/Slots.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/guild/GuildInvitations.h"
#include "game/model/guild/GuildSearchResult.h"

namespace Velmora {

// Finds a guild to join: those that the server suggests or finds by name, below the player's invitations.
class GuildSearchPanel : public GamePanel {
public:
    struct Config {
        bool CanCreateGuild = false;
        bool ShowBottom = false;  // the list ends above the bottom menu
        bool TapToClose = false;
    };
    PanelType Type() const override { return PanelType::GuildSearch; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void RequestRefreshedData() override;

    void Search();
    void FoundGuild();
    void OnScrollValueChanged();

protected:
    void OnEnable() override;
    void OnDisable() override;
    virtual void SetupSlot(GuildSlot& slot, std::int64_t guildId, int index);
    virtual void OnListed(int /*count*/) {}
    virtual void OnSearch(const std::string& /*text*/) {}
    void Refresh();  // with what the model holds
    bool IsLoading() const { return _loading->State() == 1; }

private:
    void Ask(const std::string& name);
    void RefreshSlots(const Bridge::GuildSearchResult* result, const Bridge::GuildInvitationList* invitations);
    void OnTooltipStateChanged();

    Ref<Slots> _slots = Field("_slots");
    Ref<Slots> _invitationSlots = Field("_invitationSlots");
    Ref<InputField> _inputField = Field("_inputField");
    Ref<MultiSwitch> _createGuildSwitch = Field("_createGuildSwitch");
    Ref<MultiSwitch> _showBottomSwitch = Field("_showBottomSwitch");
    Ref<MultiSwitch> _tapToCloseSwitch = Field("_tapToCloseSwitch");
    Ref<MultiSwitch> _noGuildsSwitch = Field("_noGuildsSwitch");
    Ref<MultiSwitch> _loading = Field("_loading");

    std::string _lastSearch;
    Latest _question;
    bool _isAnyTooltipActive = false;
};

}  // namespace Velmora
