#include "client/guild/search/GuildRecommendationHomeIcon.h"

#include "client/guild/search/GuildRecommendationPanel.h"
#include "client/guild/search/SeenInvitations.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "game/model/guild/GuildInvitations.h"
#include "game/runtime/GameEvents.h"

namespace Velmora {

static const Registered<GuildRecommendationHomeIcon> registered{{"Open", &GuildRecommendationHomeIcon::Open}};

void GuildRecommendationHomeIcon::OnEnable() {
    Listen<Bridge::GuildInvitationList>(&GuildRecommendationHomeIcon::Refresh);
    Listen<GuildRecommendationSeenEventData>(&GuildRecommendationHomeIcon::Refresh);
    Refresh();
}

void GuildRecommendationHomeIcon::Refresh() {
    _switch->SetState(!RecommendedGuildIds().empty());
    _badge->SetState(HasUnseenRecommendation());
}

void GuildRecommendationHomeIcon::Open() { PanelsManager::Show(GuildRecommendationPanel::ChosenDesign()); }

}  // namespace Velmora
