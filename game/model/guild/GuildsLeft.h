#pragma once
#include "framework/net/mirror/Tree.h"

namespace Velmora::Bridge {

// A guild that the player has left, and may not join again for seven days.
class GuildLeft : public Entity {
public:
    std::int64_t BlockEndTimestamp() const;  // the last second that is still blocked

    Primitive<std::int64_t> Id;
    Primitive<std::int64_t> Timestamp;

protected:
    void List(Members& members) override;
};

class GuildsLeft : public Array<GuildLeft> {
public:
    // Null if nothing keeps the player out of that guild.
    std::shared_ptr<const GuildLeft> GetBlockedInfo(std::int64_t guildId, std::int64_t currentTimestamp) const;
};

}  // namespace Velmora::Bridge
