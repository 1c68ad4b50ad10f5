/*
 * Tracks when the player last sent an emoji and turns updates of the battle log into one event per
 * new emoji. The cooldown starts from EmojiUsedEvent, not from the server's answer.
 */
#include "client/battle/emoji/PlayerEmojisService.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<PlayerEmojisService> registered;

void PlayerEmojisService::OnWake() {
    GameServices::AddService(this);
    Listen<Bridge::BattleLog>(&PlayerEmojisService::AnnounceEmojis);
    Listen<EmojiUsedEvent>([this] { _emojiUsedTs = GameServices::GetCurrentTimestamp(); });
}

bool PlayerEmojisService::CanUseEmoji() const {
    // The comparison is strict: with a cooldown of 4, an emoji sent at 100 still blocks at 104 and
    // frees the next at 105.
    return _emojiUsedTs + _emojiDisplayConfig.UseCooldown < GameServices::GetCurrentTimestamp();
}

// A fighter keeps their last emoji through later updates, so only the value's own number tells that it is new.
void PlayerEmojisService::AnnounceEmojis() {
    const Bridge::BattleLog& battles = GameServices::Data()->BattleLog;
    // Stores the new number and keeps the old one for comparison. If 10 was handled and 12
    // arrives, an emoji numbered 11 is announced and one numbered 9 isn't.
    const int handled = std::exchange(_handledUpdate, battles.UpdateNumber());
    for (const auto& battle : battles.GetAllBattles()) {
        if (battle->UpdateNumber() <= handled) continue;
        for (const auto& [lineNo, fighters] : battle->Lines)
            for (const auto& [playerId, fighter] : *fighters)
                if (playerId != 0 && fighter->Emoji.Value != 0 && fighter->Emoji.UpdateNumber() > handled)
                    GameServices::Rise(EmojiSentInBattleEvent{playerId, battle->Id, lineNo, fighter->Emoji.Value});
    }
}

}  // namespace Velmora
