/*
 * Shows a guild and opens the screens with which its leaders manage it. Setup takes the guild's id
 * and asks for fresh data. Refresh draws from the data at hand, and works out from the player's
 * role which controls are on. A player who loses that role also loses the menu and the screens
 * opened from it.
 */
#include "client/guild/GuildPanel.h"

#include "client/guild/create/GuildBannerEditPanel.h"
#include "client/guild/create/GuildCreatePanel.h"
#include "client/guild/members/GuildAchivements.h"
#include "client/guild/members/GuildMemberList.h"
#include "client/guild/members/GuildSummary.h"
#include "client/guild/members/MemberRules.h"
#include "client/guild/search/GuildSearchPanel.h"
#include "client/guild/tips/GuildMasterTips.h"
#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/LocalDataManager.h"

namespace Velmora {

namespace {

const Registered<GuildPanel> registered{{"OnClickTab", &GuildPanel::OnClickTab},
                                        {"ShowGmMenu", &GuildPanel::ShowGmMenu},
                                        {"EditDetails", &GuildPanel::EditDetails},
                                        {"EditBanner", &GuildPanel::EditBanner},
                                        {"ShowGuildApplications", &GuildPanel::ShowGuildApplications},
                                        {"OnTapMove", &GuildPanel::OnTapMove}};

// An index into _gmTipsPositions, counted from 0.
constexpr std::size_t TipOfMemberRow = 2;

}  // namespace

void GuildPanel::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    _guildId = config.As<Config>().GuildId;
    _hasGuildSwitch->SetState(_guildId != 0);
    // Uses _guildId, so it has to come after the assignment above.
    RequestRefreshedData();
    RunUntilDisabled(_tips, AfterFrames(1, [this] { ShowTips(); }));  // the rows have their places by then
}

void GuildPanel::RequestRefreshedData() {
    _achivements->Setup(_guildId);
    _members->Ask(_guildId, Late(&GuildPanel::Refresh));
    // Draws what is already known without waiting for the answer, which brings a Refresh of its
    // own.
    Refresh();
}

void GuildPanel::OnEnable() {
    Listen<Bridge::Guilds>(&GuildPanel::Refresh);
    // Each enabling starts on the first tab with the menu closed.
    OnClickTab(0);
    CloseGmMenu();
}

void GuildPanel::Refresh() {
    const Bridge::Root& data = *GameServices::Data();
    const bool amIGuildMaster = data.Player.AmIGuildMaster(data.Guilds);
    const bool amILeader = amIGuildMaster || data.Player.AmIDeputy(data.Guilds);
    // Has to be read before the next line overwrites the switch, whose old state tells whether the
    // player led until now. An old state of 1 without leadership is a loss. An old state of 0 is
    // not, so later refreshes don't close the screens again.
    const bool hasLostRole = _controlMenuSwitch->State() > 0 && !amILeader;
    _controlMenuSwitch->SetState(amILeader);
    if (!amILeader) CloseGmMenu();
    if (hasLostRole) CloseLeadersScreens();
    _guildMasterButtonsSwitch->SetState(amIGuildMaster);
    _members->Setup(_guildId, data.Player.Id.Value);
    _summary->Setup(_guildId);
}

void GuildPanel::ShowTips() {
    const Bridge::Root& data = *GameServices::Data();
    const auto guild = OwnGuild();
    // The tips are for the master of the very guild on show, not for a visitor from another.
    if (!guild || guild->Id != _guildId || !data.Player.AmIGuildMaster(data.Guilds)) return;
    const auto row = FindTipRow(*guild);
    // Without a fitting row the seen mark stays unset, so a later Setup can try again.
    if (!row || GameServices::LocalData()->SeenGuildMasterTips.Get()) return;

    std::vector<Vector2> positions;
    for (const Ref<SceneObject>& place : _gmTipsPositions) positions.push_back(place->WorldPosition());
    // Only the height follows the row: a third place at (5, 30) and a row at Y 42 give (5, 42). A
    // list of two places or fewer stays as it is.
    if (positions.size() > TipOfMemberRow) positions[TipOfMemberRow].Y = _members->RowAt(*row)->WorldPosition().Y;
    PanelsManager::Show(
        PanelType::GuildMasterTips,
        GuildMasterTips::Config{positions, [] { GameServices::LocalData()->SeenGuildMasterTips.Set(true); }});
}

void GuildPanel::OnClickTab(int index) { _tabs->SetState(index); }
// A state of 0 or below counts as closed and turns to open, and one above 0 turns to closed.
void GuildPanel::ShowGmMenu() { _gmMenuSwitch->SetState(_gmMenuSwitch->State() <= 0); }
void GuildPanel::CloseGmMenu() { _gmMenuSwitch->SetState(false); }

void GuildPanel::CloseLeadersScreens() {
    // A type without a screen on show gives null and is passed over.
    for (const PanelType type : {PanelType::GuildBannerEdit, PanelType::GuildEdit, PanelType::GuildApplications})
        if (const auto screen = PanelsManager::GetShowedPanel(type)) screen->Close();
}

void GuildPanel::EditDetails() {
    PanelsManager::Show(PanelType::GuildEdit,
                        GuildCreatePanel::Config{.IsEditMode = true, .OnClose = Late(&GuildPanel::CloseGmMenu)});
}

void GuildPanel::EditBanner() {
    // The edit screen gets a fresh copy of the look instead of the guild's own. Where no look is
    // found, it starts from the default one.
    const auto look = BannerOf(KnownGuild(_guildId)).value_or(Bridge::GuildBannerLook{});
    PanelsManager::Show(PanelType::GuildBannerEdit,
                        GuildBannerEditPanel::Config{.BannerLook = std::make_shared<Bridge::GuildBannerLook>(look),
                                                     .OnClose = Late(&GuildPanel::CloseGmMenu)});
}

void GuildPanel::ShowGuildApplications() { PanelsManager::Show(PanelType::GuildApplications); }

void GuildPanel::OnTapMove() {
    PanelsManager::Show(PanelType::GuildSearch,
                        GuildSearchPanel::Config{.CanCreateGuild = true, .ShowBottom = true, .TapToClose = true});
}

}  // namespace Velmora
