#include "client/guild/search/GuildSearchPanel.h"

#include "client/guild/search/GuildInviteSlot.h"
#include "client/guild/search/Joining.h"
#include "client/guild/search/SeenInvitations.h"
#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "client/shell/alerts/ErrorNotifier.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

static const Registered<GuildSearchPanel> registered{{"Search", &GuildSearchPanel::Search},
                                                     {"FoundGuild", &GuildSearchPanel::FoundGuild},
                                                     {"OnScrollValueChanged", &GuildSearchPanel::OnScrollValueChanged}};

void GuildSearchPanel::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    const Config own = config.As<Config>();
    _createGuildSwitch->SetState(own.CanCreateGuild);
    _showBottomSwitch->SetState(own.ShowBottom);
    _tapToCloseSwitch->SetState(own.TapToClose);
    MarkInvitationsSeen();
}

void GuildSearchPanel::OnEnable() {
    Listen<Bridge::GuildSearchResult>(&GuildSearchPanel::Refresh);
    Listen<Bridge::GuildInvitationList>([this] {
        Refresh();
        MarkInvitationsSeen();
    });
    GameServices::Game()->GuildActions.GetInvitationList();
    Ask("");
    RefreshSlots(nullptr, nullptr);

    _lastSearch.clear();
    _inputField->SetText("");
    Listen(_inputField->ValueChangedEvent, [this](const std::string& text) {
        if (text.empty() && !_lastSearch.empty()) Search();
    });
}

void GuildSearchPanel::OnDisable() { RefreshSlots(nullptr, nullptr); }

void GuildSearchPanel::RequestRefreshedData() { Ask(_inputField->Text()); }

void GuildSearchPanel::Search() {
    _lastSearch = _inputField->Text();
    Ask(_lastSearch);
    RefreshSlots(nullptr, &GameServices::Data()->GuildInvitationList);
    OnSearch(_lastSearch);
}

void GuildSearchPanel::FoundGuild() {
    if (const auto refusal = CheckLeaving(*GameServices::Data())) return ErrorNotifier::ShowAlert(refusal->Reason);
    PanelsManager::Show(PanelType::GuildBannerCreate);
}

void GuildSearchPanel::Ask(const std::string& name) {
    SearchGuildsNamed(name, Late(_question, [this](bool success) {
                          if (!success) Refresh();
                      }));
}

// ---- The list

void GuildSearchPanel::Refresh() {
    const auto data = GameServices::Data();
    RefreshSlots(&data->GuildSearchResult, &data->GuildInvitationList);
}

void GuildSearchPanel::RefreshSlots(const Bridge::GuildSearchResult* result,
                                    const Bridge::GuildInvitationList* invitations) {
    const bool isAnswered = result && result->IsAnswered();
    const int count = isAnswered ? static_cast<int>(result->Size()) : 0;
    _noGuildsSwitch->SetState(isAnswered && count == 0);
    _slots->RebuildSlots(count, [&](GuildSlot& slot, int index) { SetupSlot(slot, (*result)[index], index); });
    OnListed(count);
    _invitationSlots->RebuildSlots(
        invitations ? static_cast<int>(invitations->Size()) : 0,
        [&](GuildInviteSlot& slot, int index) { slot.Setup((*invitations)[index], GuildMemberLimit()); });
    _loading->SetState(!isAnswered && _question.IsRunning());
}

void GuildSearchPanel::SetupSlot(GuildSlot& slot, std::int64_t guildId, int) {
    const auto guild = KnownGuild(guildId);
    slot.Setup(guild, guild && guild == OwnGuild(), GuildMemberLimit(), Late(&GuildSearchPanel::OnTooltipStateChanged));
}

void GuildSearchPanel::OnTooltipStateChanged() {
    _slots->ExecuteOnEach([this](GuildSlot& slot) { _isAnyTooltipActive |= slot.IsAnyTooltipActive(); });
}

void GuildSearchPanel::OnScrollValueChanged() {
    if (!_isAnyTooltipActive) return;
    _slots->ExecuteOnEach([](GuildSlot& slot) { slot.ChangeTooltipsVisibility(false, true); });
    _isAnyTooltipActive = false;
}

}  // namespace Velmora
