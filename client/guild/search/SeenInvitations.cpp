#include "client/guild/search/SeenInvitations.h"

#include "client/shell/GameServices.h"
#include "game/model/Root.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/LocalDataManager.h"

#include <algorithm>

namespace Velmora {

namespace {

using Ids = std::vector<std::int64_t>;

Ids InvitationIds(bool onlyAutomatic) {
    Ids ids;
    if (const auto data = GameServices::Data())
        for (const auto& invitation : data->GuildInvitationList)
            if (!onlyAutomatic || invitation.IsAuto()) ids.push_back(invitation.Id.Value);
    return ids;
}

bool IsAnyMissingIn(const Ids& seen) {
    return std::ranges::any_of(InvitationIds(false),
                               [&](std::int64_t id) { return std::ranges::count(seen, id) == 0; });
}

}  // namespace

bool HasUnseenInvitation() {
    const auto data = GameServices::Data();
    if (data && data->NewGuildInvitation.Present() && !data->NewGuildInvitation.Seen) return true;
    const auto local = GameServices::LocalData();
    return IsAnyMissingIn(local ? local->SeenGuildInvitation.Get() : Ids());
}

void MarkInvitationsSeen() {
    GameServices::Data()->NewGuildInvitation.Seen = true;
    if (const auto local = GameServices::LocalData()) local->SeenGuildInvitation.Set(InvitationIds(false));
    GameServices::Rise(GuildInvitationsSeenEventData{});
}

std::vector<std::int64_t> RecommendedGuildIds() {
    Ids ids;
    if (const auto data = GameServices::Data())
        for (const auto& invitation : data->GuildInvitationList)
            if (invitation.IsAuto()) ids.push_back(invitation.Guild.Id.Value);
    return ids;
}

bool HasUnseenRecommendation() {
    const auto local = GameServices::LocalData();
    return IsAnyMissingIn(local ? local->SeenGuildRecommendation.Get() : Ids());
}

void MarkRecommendationsSeen() {
    if (const auto local = GameServices::LocalData()) local->SeenGuildRecommendation.Set(InvitationIds(true));
    GameServices::Rise(GuildRecommendationSeenEventData{});
}

}  // namespace Velmora
