#include "client/guild/search/Joining.h"

#include "client/guild/search/GuildApplicationMessagePanel.h"
#include "client/guild/search/GuildJoinPanel.h"
#include "client/shell/GameServices.h"
#include "client/shell/alerts/ErrorNotifier.h"
#include "client/shell/panels/PanelsManager.h"
#include "framework/ui/ITutorialState.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

namespace {

void ApplyToGuild(std::int64_t guildId, const std::string& message, const Callback<>& onSent) {
    const auto sent = [onSent] {
        auto& status = GameServices::Data()->GuildApplicationStatus;
        if (status.HasBeenSent()) ErrorNotifier::ShowAlert("I_GUILD_APPLY_SENT");
        status.Clear();
        onSent();
    };
    // The player hears of the answer even if the screen is gone by then.
    GameServices::Game()->GuildActions.ApplyToGuild(guildId, message, WithoutOwner(sent));
}

}  // namespace

int GuildMemberLimit() { return GameServices::Data()->Setup.GuildMembersCount.Value; }

void SearchGuildsNamed(std::string_view name, Callback<bool> onFinish) {
    GameServices::Game()->GuildActions.GuildsSearch(name, GameServices::Data()->Player.CountryCode.Value,
                                                    std::move(onFinish));
}

void ReportRefusal(const JoinRefusal& refusal, std::int64_t guildId, JoinWay way,
                   std::optional<std::int64_t> invitationId) {
    if (refusal.IsAlert) ErrorNotifier::ShowAlert(refusal.Reason, refusal.RequiredLevel);
    GameServices::Game()->AnalyticsActions.SendBiGuildJoinFailMessage(
        guildId, way == JoinWay::Application, IsAnyTutorialActive(), refusal.Reason, invitationId);
}

bool CheckRequirements(std::int64_t guildId, int maxGuildSize, bool apply) {
    if (!GameServices::Game()) return false;
    const JoinWay way = apply ? JoinWay::Application : JoinWay::Join;
    const auto refusal = CheckJoin(*GameServices::Data(), guildId, maxGuildSize, way);
    if (refusal) ReportRefusal(*refusal, guildId, way);
    return !refusal;
}

void ShowJoinScreen(std::int64_t guildId, int maxGuildSize) {
    if (CheckRequirements(guildId, maxGuildSize, false))
        PanelsManager::Show(PanelType::GuildJoin, GuildJoinPanel::Config{.GuildId = guildId});
}

void RequestJoin(std::int64_t guildId, std::optional<std::int64_t> invitationId, Callback<Verdict> onFinish) {
    constexpr bool showWelcome = true;
    GameServices::Game()->GuildActions.JoinGuild(guildId, invitationId, IsAnyTutorialActive(), std::move(onFinish),
                                                 showWelcome);
}

void BeginApplication(std::int64_t guildId) {
    if (!CheckRequirements(guildId, 0, true)) return;
    const auto& settings = GameServices::Data()->StaticGameSettings;
    if (settings.Present() && !settings.ApplicationMessageEnabled.Value) return ApplyToGuild(guildId, "", {});
    PanelsManager::Show(PanelType::GuildApplicationMessagePanel,
                        GuildApplicationMessagePanel::Config{.GuildId = guildId, .ApplyAction = &ApplyToGuild});
}

}  // namespace Velmora
