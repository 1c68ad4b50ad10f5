#include "client/guild/search/GuildRecommendationPanel.h"

#include "client/guild/search/GuildSearchPanel.h"
#include "client/guild/search/GuildSlot.h"
#include "client/guild/search/Joining.h"
#include "client/guild/search/SeenInvitations.h"
#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "framework/ui/ITutorialState.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"

namespace Velmora {

namespace {

constexpr int MostShown = 3;

const Registered<GuildRecommendationPanel> panel;
const Registered<GuildRecommendationPanelV2> panelV2{{"SearchGuilds", &GuildRecommendationPanelV2::SearchGuilds}};
const Registered<GuildRecommendationPanelOpener> opener;

}  // namespace

PanelType GuildRecommendationPanel::ChosenDesign() {
    const bool isSecond = GameServices::Data()->StaticGameSettings.GuildRecommendationPanelVersion.Value == 1;
    return isSecond ? PanelType::GuildRecommendationV2 : PanelType::GuildRecommendation;
}

void GuildRecommendationPanel::Setup(const PanelConfig& config, int tabIndex) {
    const Config own = config.As<Config>();
    HomePopup::Setup(HomePopup::Config{own.OnClose}, tabIndex);
    const auto ids = RecommendedGuildIds();
    _slots->RebuildSlots(std::min(static_cast<int>(ids.size()), MostShown), [&](GuildSlot& slot, int index) {
        slot.Setup(KnownGuild(ids[index]), false, GuildMemberLimit());
    });
    MarkRecommendationsSeen();
    GameServices::Game()->GuildActions.JoinPopupStatus(own.OpenedAutomatically ? "auto" : "click");
}

void GuildRecommendationPanelV2::SearchGuilds() {
    Close();
    PanelsManager::Show(PanelType::GuildSearch,
                        GuildSearchPanel::Config{.CanCreateGuild = true, .ShowBottom = true, .TapToClose = true});
}

void GuildRecommendationPanelOpener::OpenPopup(Callback<bool> onOpen, Callback<> onClose) {
    if (IsAnyTutorialActive() || RecommendedGuildIds().empty()) return onOpen(false);
    const auto local = GameServices::LocalData();
    if (local && !std::exchange(local->ShowGuildRecommendationPanel, false)) return onOpen(false);
    PanelsManager::Show(GuildRecommendationPanel::ChosenDesign(),
                        GuildRecommendationPanel::Config{.OpenedAutomatically = true, .OnClose = std::move(onClose)});
    onOpen(true);
}

}  // namespace Velmora
