#pragma once
#include "framework/net/mirror/Entity.h"

namespace Velmora::Bridge {

// What a hero rides. One that was never sent is not active.
class PlayerMount : public Entity {
public:
    static constexpr std::int64_t NeverExpires = -1;

    PlayerMount() = default;
    PlayerMount(std::uint64_t id, std::int64_t expiredTime);  // the client's own, as for a preview

    bool IsActive(std::int64_t now) const { return ExpiredTime.Value < 0 || now < ExpiredTime.Value; }

    Primitive<std::uint64_t> Id;  // an item of the catalogue
    Primitive<std::int64_t> ExpiredTime;

protected:
    void List(Members& members) override;
};

}  // namespace Velmora::Bridge
