#pragma once
#include "framework/net/mirror/Tree.h"

namespace Velmora::Bridge {

// The ids of the guilds that the last search has found.
class GuildSearchResult : public Array<std::int64_t> {
public:
    bool IsAnswered() const { return Present() && !ManualClear; }

    // A search is under way. Every change of the list resets this, so clear the list first and set this afterwards.
    bool ManualClear = false;

protected:
    void OnUpdate(Change) override { ManualClear = false; }
};

}  // namespace Velmora::Bridge
