#include "game/model/guild/Guilds.h"

#include "game/model/player/PlayerName.h"

#include <algorithm>

namespace Velmora::Bridge {

void GuildMember::List(Members& members) {
    members("name", NameData)("lts", _lastSeen)("lvl", Level)("gm", GuildMaster)("deputy", Deputy)("xp", Xp);
    members("skin", Skin)("av", AvatarTimestamp)("cc", CountryCode)("horse", Mount)("lvlup_ts", LevelUpTimestamp);
}

std::string GuildMember::Name() const { return ShownPlayerName(NameData.Value); }

int GuildMembers::GuildMembersComparer(const GuildMember& a, const GuildMember& b) {
    const auto order =
        std::pair(b.Level.Value, a.LevelUpTimestamp.Value) <=> std::pair(a.Level.Value, b.LevelUpTimestamp.Value);
    return (order > 0) - (order < 0);
}

std::shared_ptr<GuildMember> GuildMembers::GetGuildMaster() const {
    return FindIf([](const GuildMember& member) { return member.GuildMaster.Value; });
}

std::vector<std::shared_ptr<GuildMember>> GuildMembers::GetDeputies() const {
    return FindAll([](const GuildMember& member) { return member.Deputy.Value; });
}

std::vector<std::shared_ptr<GuildMember>> GuildMembers::GetMembers() const {
    auto members = Values();
    std::ranges::stable_sort(members, [](const auto& a, const auto& b) { return GuildMembersComparer(*a, *b) < 0; });
    return members;
}

std::shared_ptr<GuildMember> GuildMembers::GetTheBestMember(bool ignoreMyself, std::int64_t playerId) const {
    std::shared_ptr<GuildMember> madeUp;
    for (const auto& member : GetMembers()) {
        if (ignoreMyself && member->Id == playerId) continue;
        if (member->Id >= 0) return member;
        if (!madeUp) madeUp = member;
    }
    return madeUp;
}

void Guild::List(Tessane::Members& members) {
    members("n", Name)("battles", BattleIds)("desc", Description)("p", Power)("c", Country);
    members("members", Members)("m", MembersCount)("banner", Banner)("reqlvl", ReqLevel);
    members("all_msg_ts", GmMessageCooldownTs)("pin_exp", PinExpiredTs)("pin_msg", PinMessage);
    members("div", Division)("open", IsOpen)("my_c_cnt", MembersFromMyCountryCount);
    members("application_sent", ApplicationSent)("invitation_exists", InvitationExists);
}

GuildType Guild::GuildType() const { return IsOpen.ValueOr(1) == 0 ? GuildType::Close : GuildType::Open; }

std::shared_ptr<GuildMember> Guilds::FindGuildMember(std::int64_t id) const {
    const auto guild = FindGuildByGuildMember(id);
    return guild ? guild->Members.GetMember(id) : nullptr;
}

std::shared_ptr<Guild> Guilds::FindGuildByGuildMember(std::int64_t heroId) const {
    if (heroId == 0) return nullptr;
    return FindIf([&](const Guild& guild) { return guild.Members.Contains(heroId); });
}

void Guilds::MarkAllGuildMembersDirty(bool areDirty) {
    for (const auto& [id, guild] : *this) guild->Members.ClearWhenKeysAreDifferentOnce = areDirty;
}

}  // namespace Velmora::Bridge
