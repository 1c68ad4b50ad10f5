#pragma once
#include "framework/net/mirror/Array.h"

namespace Velmora::Bridge {

class BossEvent : public Entity {
public:
    Primitive<int> Id;
    Primitive<std::int64_t> StartTimestamp;

protected:
    void List(Members& members) override;
};

// The schedule of boss events. The fights themselves are in the BattleLog.
class BossEvents : public Array<BossEvent> {
public:
    std::vector<std::shared_ptr<const BossEvent>> GetFutureEvents(std::int64_t now) const;  // in the server's order
};

}  // namespace Velmora::Bridge
