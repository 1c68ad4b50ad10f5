#pragma once
#include "engine/scene/Owner.h"
#include "framework/net/connection/ConnectionEvents.h"

#include <unordered_set>

namespace Velmora {

// The ids that the server was asked about on this connection. Several screens may miss the same thing at each redraw,
// but it is asked for only once. The next connection asks again, since the answer may have been lost or refused.
class AskedIds : public Owner {
public:
    AskedIds() {
        Listen<WebSocketClientRecreateEventData>([this] { _ids.clear(); });
    }
    bool Add(std::int64_t id) { return _ids.insert(id).second; }  // false if it was asked about already
    bool Contain(std::int64_t id) const { return _ids.contains(id); }

private:
    std::unordered_set<std::int64_t> _ids;
};

}  // namespace Velmora
