#include "client/guild/members/GuildApplicationBadge.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/LocalDataManager.h"

#include <algorithm>

namespace Velmora {

namespace {

std::int64_t CountUnseen(const Bridge::Root& data) {
    const Bridge::Player& player = data.Player;
    if (player.Present() && !player.AmIGuildMaster(data.Guilds) && !player.AmIDeputy(data.Guilds)) return 0;
    const auto local = GameServices::LocalData();
    return std::ranges::count_if(data.GuildApplicationList.GetInChronologicalOrder(), [&](const auto& application) {
        return !local || std::ranges::count(local->SeenGuildApplications.Get(), application->Id) == 0;
    });
}

const Registered<GuildApplicationBadge> registered;

}  // namespace

void GuildApplicationBadge::OnEnable() {
    Listen<Bridge::Player>(&GuildApplicationBadge::Refresh);
    Listen<Bridge::Guilds>(&GuildApplicationBadge::Refresh);
    Listen<Bridge::GuildApplicationList>(&GuildApplicationBadge::Refresh);
    Listen<GuildApplicationSeenEventData>(&GuildApplicationBadge::Refresh);
    Refresh();
}

void GuildApplicationBadge::Refresh() {
    const auto data = GameServices::Data();
    const std::int64_t unseen = data ? CountUnseen(*data) : 0;
    const std::size_t all = data ? data->GuildApplicationList.Size() : 0;
    _switch->SetState(unseen > 0);
    _counter->SetText(std::to_string(unseen));
    _switchAll->SetState(all > 0);
    _counterAll->SetText(std::to_string(all));
}

}  // namespace Velmora
