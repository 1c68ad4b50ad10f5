#include "client/guild/members/GuildApplicationsPanel.h"

#include "client/guild/members/GuildApplicationSlot.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"

namespace Velmora {

static const Registered<GuildApplicationsPanel> registered;

void GuildApplicationsPanel::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    RequestRefreshedData();
    Refresh();
}

void GuildApplicationsPanel::RequestRefreshedData() { GameServices::Game()->GuildActions.GetApplicationList(); }

void GuildApplicationsPanel::OnEnable() { Listen<Bridge::GuildApplicationList>(&GuildApplicationsPanel::Refresh); }

void GuildApplicationsPanel::Refresh() {
    const auto& list = GameServices::Data()->GuildApplicationList;
    const auto applications = list.GetInChronologicalOrder();
    _slots->RebuildSlots(applications, &GuildApplicationSlot::Setup);
    _isEmpty->SetState(list.Present() && applications.empty());

    std::vector<std::int64_t> seen;
    for (const auto& application : applications) seen.push_back(application->Id);
    if (const auto local = GameServices::LocalData()) local->SeenGuildApplications.Set(seen);
    GameServices::Rise(GuildApplicationSeenEventData{});
}

}  // namespace Velmora
