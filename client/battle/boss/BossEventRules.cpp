#include "client/battle/boss/BossEventRules.h"

#include "framework/core/utils/Collections.h"
#include "game/model/Root.h"

namespace Velmora {

BossEventEntry FindBossEvent(const Bridge::Root& data, std::int64_t eventId) {
    const auto entry = data.StaticBossEvents.Get(eventId);
    return entry ? entry : std::make_shared<Bridge::StaticBossEvent>();
}

BossEventEntry BossEventOf(const Bridge::Root& data, std::int64_t battleId) {
    const auto battle = data.BattleLog.GetBattle(battleId);
    return FindBossEvent(data, battle ? battle->EventId.Value : 0);
}

FighterList RankBossFighters(const Bridge::Root& data, std::int64_t battleId, std::int64_t delayedScore) {
    const auto battle = data.BattleLog.GetBattle(battleId);
    const auto* rules = battle ? battle->GetActions<Bridge::BossEventActions>() : nullptr;
    return rules ? rules->GetFighters(data.Player.Id.Value, delayedScore) : FighterList();
}

int OwnBossPlace(const Bridge::Root& data, std::int64_t battleId, std::int64_t delayedScore) {
    const auto isOwn = [&](const auto& fighter) { return fighter->Id.Value == data.Player.Id.Value; };
    return IndexOf(RankBossFighters(data, battleId, delayedScore), isOwn) + 1;
}

int PreviewWindowStart(int own, int count) { return std::max(std::min(own - 1, count - 4), 0); }

float PreviewShare(std::int64_t score, std::int64_t bottom, std::int64_t top) {
    const std::int64_t span = std::max<std::int64_t>(top, 1) - bottom;
    return span > 0 ? std::clamp(static_cast<float>(score - bottom) / static_cast<float>(span), 0.0f, 1.0f) : 0;
}

}  // namespace Velmora
