#pragma once
#include "client/battle/toasts/LocalNotificationSlot.h"

#include <deque>

namespace Velmora {

namespace Bridge {
class Gift;
}
class PanelsManager;

// Tells in toasts, one after the other, of new gifts and of lines that were won or lost. They lie on the top bar, where
// no screen has its way out. Of those that come in while the bar is hidden or the player is away, only the newest are
// shown. What concerns the player's guild is dropped if they have another one by then.
// After a level-up that has moved the player among their guild mates, it opens the ranking, and sets the move's
// ChangedGuildRankingPosition.
class LocalNotificationManager : public Component {
protected:
    void OnWake() override;

private:
    struct NotificationConfig {
        Ref<LocalNotificationSlot> Slot;
        NotificationSlotConfig Config;
        std::int64_t GuildId = 0;  // 0: it holds in any guild
    };
    struct SeenResult {
        std::int64_t GuildId = 0, BattleId = 0;  // 0: none
        int Score1 = 0, Score2 = 0;
    };

    void OnGifts();
    Ref<LocalNotificationSlot> SlotFor(const Bridge::Gift& gift) const;
    void OnBattleLog();
    void Watch(const std::vector<std::int64_t>& order, SeenResult& seen);
    void UpdateGuildRankingPosition(bool showNotification);
    void Queue(NotificationConfig toast);
    bool CanShow() const;
    Routine ShowAll();

    Ref<PanelsManager> _panelsManager = Field("_panelsManager");
    Ref<LocalNotificationSlot> _shieldSlot = Field("_shieldSlot"), _goldSlot = Field("_goldSlot");
    Ref<LocalNotificationSlot> _goldProtectionSlot = Field("_goldProtectionSlot");
    Ref<LocalNotificationSlot> _giftSlot = Field("_giftSlot"), _battleSlot = Field("_battleSlot");

    std::deque<NotificationConfig> _queue;
    Latest _showing;
    bool _isAway = false;  // from the pause or the loss of the connection until the server has told what has changed
    std::optional<std::int64_t> _lastSeenTimestamp;  // later gifts are new
    SeenResult _battle, _tournamentBattle;
    std::optional<std::int64_t> _guildId;  // at the last rank check
    int _playerPosition = 0;
};

}  // namespace Velmora
