#pragma once
#include "engine/scene/Owner.h"

namespace Velmora {

namespace Bridge {
class Root;
}

// The energy timer, which makes itself a service. The server tells of renewed energy only when it is asked, so
// `updatePlayerData` is called when the next point is due. It is also called when the player's mount expires, since the
// screens that show the mount follow the player's updates. Times are the server's, in Unix seconds.
class PlayerHandler final : public Owner {
public:
    PlayerHandler(const Bridge::Root& data, Callback<> updatePlayerData);

    std::int64_t GetCurrentTimestamp() const;
    std::int64_t GetEnergyRenewInterval() const;  // for one point; another one while the premium pass lasts
    std::int64_t NextEnergyTimestamp() const;
    std::int64_t MaxEnergyTimestamp() const;  // in the past if the energy has reached its limit

private:
    std::int64_t TimestampAfter(std::int64_t points) const;
    void PlanRefresh();

    const Bridge::Root& _data;
    const Callback<> _updatePlayerData;
    Latest _refresh;
};

}  // namespace Velmora
