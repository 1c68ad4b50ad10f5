/*
 * Shows a guild's history from the model: its best players and its trophies. Setup asks for the
 * history and draws what is already known; enabling and changes to the model draw it again.
 */
#include "client/guild/members/GuildAchivements.h"

#include "client/guild/members/GuildHistoryHero.h"
#include "client/guild/members/GuildTrophy.h"
#include "client/guild/members/HistoryRules.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

#include <span>

namespace Velmora {

static const Registered<GuildAchivements> registered;

void GuildAchivements::Setup(std::int64_t guildId) {
    _guildId = guildId;
    const auto refresh = [this] {
        if (IsEnabled()) Refresh();
    };
    // The question is put before the first refresh, because Refresh reads its running state to
    // show the loading sign.
    GameServices::Game()->GuildActions.GetGuildHistory(guildId, Late(_question, refresh));
    refresh();
}

void GuildAchivements::OnEnable() {
    Listen<Bridge::GuildsHistory>(&GuildAchivements::Refresh);
    Refresh();  // the answer may have come while another tab was open
}

void GuildAchivements::Refresh() {
    const auto history = GameServices::Data()->GuildsHistory.Get(_guildId);
    const Bridge::GuildHistory none;
    const Bridge::GuildHistory& shown = history ? *history : none;

    const auto players = TopPlayersOf(shown);
    auto next = players.begin();
    // Views left over get null: with two players, a third view is set up with nullptr. A missing
    // view uses up no player.
    for (const Ref<GuildHistoryHero>& view : _topPlayers)
        if (view) view->Setup(next != players.end() ? &*next++ : nullptr);

    _trophies->RebuildSlots(std::span(shown.Trophies.begin(), shown.Trophies.end()), &GuildTrophy::Setup);
    // Emptiness is claimed only of a history that is there. If the question has ended without one,
    // neither sign shows.
    _isEmpty->SetState(history && shown.Trophies.Empty());
    _loading->SetState(!history && _question.IsRunning());
}

}  // namespace Velmora
