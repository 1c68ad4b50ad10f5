// Who may come into which guild, as far as the client can tell. The server has the last word.
#pragma once
#include "game/model/guild/Guilds.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Velmora {

namespace Bridge {
class Root;
}

enum class JoinWay { Join, Application, Invitation };

struct JoinRefusal {
    std::string Reason;     // for the server's statistics
    bool IsAlert = false;   // the reason is the tag of an alert
    int RequiredLevel = 0;  // the parameter of the alert about the level
};

// None when the player may come in. A limit of 0 is no limit.
std::optional<JoinRefusal> CheckJoin(const Bridge::Root& data, std::int64_t guildId, int maxGuildSize, JoinWay way);
std::optional<JoinRefusal> CheckLeaving(const Bridge::Root& data);  // the own guild, for another or to found one
bool IsFull(const Bridge::Guild& guild, int maxGuildSize);

// The guilds of the last search that are known and not full, in its order.
std::vector<std::shared_ptr<const Bridge::Guild>> FoundGuildsWithRoom(const Bridge::Root& data);
int DivisionCapOf(const Bridge::Root& data, std::int64_t guildId);  // the highest level that counts there, or 0

}  // namespace Velmora
