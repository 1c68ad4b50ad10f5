#pragma once
#include "framework/net/mirror/Entity.h"

namespace Velmora::Bridge {

// A league battle as the league's preview lists it.
class ScheduledBattle : public Entity {
public:
    std::chrono::local_seconds GetStartDate() const;

    Primitive<std::int64_t> BattleId;
    Primitive<std::int64_t> GuildId1, GuildId2;
    Primitive<std::int64_t> Score1, Score2;
    Primitive<std::int64_t> StartTimestamp;

protected:
    void List(Members& members) override;
};

}  // namespace Velmora::Bridge
