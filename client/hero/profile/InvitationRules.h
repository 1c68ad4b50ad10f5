#pragma once
#include <cstdint>
#include <string_view>

namespace Velmora {

namespace Bridge {
class Root;
}

// Whether an invitation to the own guild is offered at all. Not before the server has told whether they have one yet.
bool MayOfferInvitation(const Bridge::Root& data, std::int64_t playerId);

// Why the invitation cannot be sent: the tag of an alert, which takes the guild's required level. Empty when it can.
std::string_view ObjectionToInviting(const Bridge::Root& data, std::int64_t playerId);

}  // namespace Velmora
