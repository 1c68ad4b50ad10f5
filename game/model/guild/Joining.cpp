// The ways into a guild, and what bars them.
#include "game/model/guild/GuildApplications.h"
#include "game/model/guild/GuildInvitations.h"
#include "game/model/guild/GuildsLeft.h"

#include <algorithm>

namespace Velmora::Bridge {

namespace {

constexpr std::int64_t BlockSeconds = 7 * 24 * 60 * 60;

}  // namespace

void GuildApplication::List(Members& members) { members("p", PlayerId)("g", GuildId)("ts", Timestamp)("m", Message); }

std::vector<std::shared_ptr<GuildApplication>> GuildApplicationList::GetInChronologicalOrder() const {
    auto applications = Values();
    std::ranges::stable_sort(applications, std::greater{}, [](const auto& one) { return one->Timestamp.Value; });
    return applications;
}

void GuildInvitationSender::List(Members& members) { members("id", Id); }

void GuildInvitationInfo::List(Members& members) { members("id", Id); }

void GuildInvitation::List(Members& members) {
    members("invitation_id", Id)("from_user", Sender)("to_guild", Guild)("m", Message)("is_auto", _isAuto);
}

void NewGuildInvitation::Read(const JsonView& json, int updateNumber) {
    if (!json.IsObject()) return;
    ClearMembers();
    GuildInvitation::Read(json, updateNumber);
}

void GuildLeft::List(Members& members) { members("id", Id)("ts", Timestamp); }

std::int64_t GuildLeft::BlockEndTimestamp() const {
    constexpr std::int64_t latest = std::numeric_limits<std::int64_t>::max() - BlockSeconds;
    return std::min(Timestamp.Value, latest) + BlockSeconds;
}

std::shared_ptr<const GuildLeft> GuildsLeft::GetBlockedInfo(std::int64_t guildId, std::int64_t currentTimestamp) const {
    const auto left = FindIf([&](const GuildLeft& guild) { return guild.Id.Value == guildId; });
    return left && left->BlockEndTimestamp() >= currentTimestamp ? left : nullptr;
}

}  // namespace Velmora::Bridge
