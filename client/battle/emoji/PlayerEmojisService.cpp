#include "client/battle/emoji/PlayerEmojisService.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/LocalDataManager.h"

#include <algorithm>

namespace Velmora {

static const Registered<PlayerEmojisService> registered;

static std::vector<std::int64_t> BattlesWithEmojis(const Bridge::Root& data) {
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    std::vector<std::int64_t> ids;
    const auto add = [&](std::int64_t id) {
        if (id > 0 && std::ranges::count(ids, id) == 0) ids.push_back(id);
    };
    for (const auto& battle : data.BattleLog.GetActiveBattles(data.Player.GuildId.Value, now)) add(battle->Id);
    for (const std::int64_t id : GameServices::LocalData()->ObservedBattles) add(id);
    add(data.BattleLog.GetCurrentBossEvent(now).value_or(0));
    return ids;
}

void PlayerEmojisService::OnWake() {
    GameServices::AddService(this);
    Listen<Bridge::BattleLog>(&PlayerEmojisService::AnnounceEmojis);
    Listen<EmojiUsedEvent>([this] { _emojiUsedTs = GameServices::GetCurrentTimestamp(); });
}

bool PlayerEmojisService::CanUseEmoji() const {
    return _emojiUsedTs + _emojiDisplayConfig.UseCooldown < GameServices::GetCurrentTimestamp();
}

// A fighter keeps his last emoji through later updates, so only the value's own number tells that it is new.
void PlayerEmojisService::AnnounceEmojis() {
    const Bridge::Root& data = *GameServices::Data();
    const int handled = std::exchange(_handledUpdate, data.BattleLog.UpdateNumber());
    for (const std::int64_t id : BattlesWithEmojis(data)) {
        const auto battle = data.BattleLog.GetBattle(id);
        if (!battle || battle->UpdateNumber() <= handled) continue;
        for (const auto& [lineNo, fighters] : battle->Lines)
            for (const auto& [playerId, fighter] : *fighters)
                if (playerId != 0 && fighter->Emoji.Value != 0 && fighter->Emoji.UpdateNumber() > handled)
                    GameServices::Rise(EmojiSentInBattleEvent{playerId, id, lineNo, fighter->Emoji.Value});
    }
}

}  // namespace Velmora
