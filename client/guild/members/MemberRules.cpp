#include "client/guild/members/MemberRules.h"

#include <algorithm>

namespace Velmora {

ManagementMenuState GetManagementMenuState(const Bridge::Guild& guild, const Bridge::GuildMember& member,
                                           std::int64_t myId) {
    using enum ManagementMenuState;
    const auto isMe = [myId](const std::shared_ptr<Bridge::GuildMember>& one) { return one && one->Id == myId; };
    const bool amIMaster = isMe(guild.Members.GetGuildMaster());
    const bool amIDeputy = std::ranges::any_of(guild.Members.GetDeputies(), isMe);

    if (member.Id == myId || (!amIMaster && !amIDeputy)) return Unavailable;
    if (member.Id < 0) return BotMenu;
    if (amIDeputy) return member.GuildMaster.Value || member.Deputy.Value ? Unavailable : DeputyToMember;
    return member.Deputy.Value ? GuildMasterToDeputy : GuildMasterToMember;
}

bool CanMakeAnotherDeputy(const Bridge::Guild& guild) {
    return guild.Members.Present() && std::ssize(guild.Members.GetDeputies()) < MaxDeputiesInGuild;
}

std::optional<int> FindTipRow(const Bridge::Guild& guild) {
    const auto members = guild.Members.GetMembers();
    for (int row = 1; row < std::ssize(members); ++row)
        if (members[row]->GuildMaster.Present() && !members[row]->GuildMaster.Value) return row;
    return std::nullopt;
}

}  // namespace Velmora
