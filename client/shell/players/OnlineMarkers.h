#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Velmora {

namespace Bridge {
class GuildMember;
class OnlinePlayers;
}  // namespace Bridge

// The service that knows who is online: the player, those on the server's list, and those seen a moment ago. Time
// alone changes the answers, so widgets ask every second.
class OnlineMarkers : public Component {
public:
    bool IsOnline(std::int64_t playerId);
    int GuildOnlineCounter(std::int64_t guildId);
    int BattleOnlineCounter(std::int64_t battleId, std::int64_t guildId);  // of that guild's fighters

protected:
    void OnWake() override;
    void OnDestroy() override;

private:
    using PlayerIds = std::vector<std::int64_t>;

    void MarkAsSeen(const Bridge::OnlinePlayers& online);
    const PlayerIds& FightersOf(std::int64_t battleId, std::int64_t guildId);

    std::unordered_map<std::int64_t, std::shared_ptr<Bridge::GuildMember>> _cachedGuildMembers;
    std::map<std::pair<std::int64_t, std::int64_t>, PlayerIds> _cachedFighterLogs;  // by battle and guild
};

}  // namespace Velmora
