#pragma once
#include "game/model/battle/Battle.h"
#include "game/model/season/StaticBossEvents.h"

namespace Velmora {

namespace Bridge {
class Root;
}

// What the catalogue says about an event. Never null: for an event that it lacks, all is 0 or empty.
using BossEventEntry = std::shared_ptr<const Bridge::StaticBossEvent>;
BossEventEntry FindBossEvent(const Bridge::Root& data, std::int64_t eventId);
BossEventEntry BossEventOf(const Bridge::Root& data, std::int64_t battleId);

// The best first, as if the player had `delayedScore` less. Nobody for a battle that is unknown or no boss event.
FighterList RankBossFighters(const Bridge::Root& data, std::int64_t battleId, std::int64_t delayedScore = 0);
int OwnBossPlace(const Bridge::Root& data, std::int64_t battleId, std::int64_t delayedScore = 0);  // from 1, or 0

// The ranking preview shows four fighters. Gives the index of the first; `own` is the player's, or -1.
int PreviewWindowStart(int own, int count);
// Where a score stands between those of the preview's last and first fighter, from 0 to 1.
float PreviewShare(std::int64_t score, std::int64_t bottom, std::int64_t top);

}  // namespace Velmora
