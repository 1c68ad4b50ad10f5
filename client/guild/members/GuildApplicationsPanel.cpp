#include "client/guild/members/GuildApplicationsPanel.h"

#include "client/guild/members/GuildApplicationSlot.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"

#include <algorithm>

namespace Velmora {

static const Registered<GuildApplicationsPanel> registered;

void GuildApplicationsPanel::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    _shown.clear();
    RequestRefreshedData();
    Refresh();
}

void GuildApplicationsPanel::RequestRefreshedData() { GameServices::Game()->GuildActions.GetApplicationList(); }

void GuildApplicationsPanel::OnEnable() { Listen<Bridge::GuildApplicationList>(&GuildApplicationsPanel::Refresh); }

void GuildApplicationsPanel::Refresh() {
    const auto& list = GameServices::Data()->GuildApplicationList;
    auto applications = list.GetInChronologicalOrder();
    // Whoever applies meanwhile comes below. Else a tap that is on its way could accept the wrong player.
    std::ranges::stable_sort(applications, {},
                             [this](const auto& application) { return std::ranges::find(_shown, application->Id); });
    _slots->RebuildSlots(applications, &GuildApplicationSlot::Setup);
    _isEmpty->SetState(list.Present() && applications.empty());

    _shown.clear();
    for (const auto& application : applications) _shown.push_back(application->Id);
    if (const auto local = GameServices::LocalData()) local->SeenGuildApplications.Set(_shown);
    GameServices::Rise(GuildApplicationSeenEventData{});
}

}  // namespace Velmora
