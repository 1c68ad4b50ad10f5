#include "client/battle/toasts/LocalNotificationManager.h"

#include "client/guild/members/GuildRankingPositionChangedPanel.h"
#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "framework/ui/ITutorialState.h"
#include "game/model/Root.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/GameStates.h"
#include "game/runtime/rules/TournamentRules.h"

#include <algorithm>

namespace Velmora {

namespace {

constexpr std::size_t MostMissed = 2;  // they take eight seconds

const Registered<LocalNotificationManager> registered;

// From 1, or 0 if the player is not listed. Their own level is fresher than that of their entry.
int RankIn(const Bridge::Guild& guild, const Bridge::Player& player) {
    auto members = guild.Members.GetMembers();
    std::ranges::stable_sort(members, std::greater{}, [&](const auto& member) {
        if (member->Id == player.Id.Value) return std::optional(player.Level.Value);
        return member->Level.Present() ? std::optional(member->Level.Value) : std::nullopt;
    });
    const auto own = std::ranges::find(members, player.Id.Value, &Bridge::GuildMember::Id);
    return own == members.end() ? 0 : static_cast<int>(own - members.begin()) + 1;
}

}  // namespace

void LocalNotificationManager::OnWake() {
    Listen<Bridge::Gifts>(&LocalNotificationManager::OnGifts);
    Listen<Bridge::BattleLog>(&LocalNotificationManager::OnBattleLog);
    Listen<Bridge::Guilds>([this] { UpdateGuildRankingPosition(false); });
    Listen<GameStateEventData>([this](const GameStateEventData& event) {
        if (event.Is<GameStateBackgroundRestoreStarted>() || event.Is<GameStateSoftReloadStarted>()) _isAway = true;
        if (!event.Is<GameStatePlayerLoggedIn>()) return;
        _isAway = false;
        _lastSeenTimestamp = GameServices::GetCurrentTimestamp();
    });
    Listen<PlayerLoggedInEventData>([this] { _isAway = false; });
    Listen(_panelsManager->PanelClosedEvent, [this](const PanelsManager::Panel& closed) {
        if (closed.Type() == PanelType::LevelUp) UpdateGuildRankingPosition(true);
    });
    OnBattleLog();
    UpdateGuildRankingPosition(false);
}

void LocalNotificationManager::OnGifts() {
    const auto data = GameServices::Data();
    if (!data) return;
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    if (!_lastSeenTimestamp) {
        _lastSeenTimestamp = now;
        return;
    }
    auto gifts = data->Gifts.GetNewGifts(*_lastSeenTimestamp);
    std::ranges::reverse(gifts);
    for (const auto& gift : gifts)
        if (const auto slot = SlotFor(*gift))
            Queue({slot, NotificationSlotGiftConfig{gift->SenderId.Value, gift->Type.Value, gift->Amount.Value}});
    const auto newest = data->Gifts.GetNewestGift();
    _lastSeenTimestamp = newest ? newest->Timestamp.Value : std::max(*_lastSeenTimestamp, now);
}

Ref<LocalNotificationSlot> LocalNotificationManager::SlotFor(const Bridge::Gift& gift) const {
    using Group = Bridge::Gift::Group;
    if (gift.Id > 0 && IsAnyTutorialActive()) return nullptr;
    const Group group = gift.GetGroup();
    if (group == Group::Normal && gift.Amount.Value > 0) return _giftSlot;
    if (group == Group::XpLost && gift.Amount.Value > 0) return _goldSlot;
    if (group == Group::ShieldLost) return _shieldSlot;
    if (group == Group::XpProtect &&
        GameServices::GetCurrentTimestamp() < GameServices::Data()->Player.XpSaveTimestamp.Value)
        return _goldProtectionSlot;
    return nullptr;
}

void LocalNotificationManager::OnBattleLog() {
    const auto data = GameServices::Data();
    if (!data) return;
    const std::int64_t guildId = data->Player.GuildId.Value, now = GameServices::GetCurrentTimestamp();
    Watch(data->BattleLog.GetBattlesOrder(guildId, now), _battle);
    Watch(data->BattleLog.GetTournamentBattlesOrder(guildId, now), _tournamentBattle);
}

void LocalNotificationManager::Watch(const std::vector<std::int64_t>& order, SeenResult& seen) {
    const Bridge::Root& data = *GameServices::Data();
    const auto battle = order.empty() ? nullptr : data.BattleLog.GetBattle(order.front());
    const SeenResult before = std::exchange(seen, {});
    if (!battle) return;

    const std::int64_t guildId = data.Player.GuildId.Value;
    const auto* rules = battle->GetActions<Bridge::GuildBattleActions>();
    const BattleResult result = rules ? rules->GetResult(guildId) : BattleResult{};
    seen = {guildId, battle->Id, result.Team1, result.Team2};
    const bool won = seen.Score1 > before.Score1, lost = seen.Score2 > before.Score2;
    const bool isSame = before.BattleId == battle->Id && before.GuildId == guildId;
    if (!rules || !isSame || !(won || lost) || IsAnyTutorialActive()) return;
    const auto tournament = TournamentOfBattle(data, battle->Id);
    Queue({_battleSlot,
           NotificationSlotBattleConfig{won ? rules->GetGuild1(guildId, true) : rules->GetGuild2(guildId, true),
                                        battle->FinishedLinesCount.Value, seen.Score1, seen.Score2, won,
                                        tournament ? tournament->HomeIconAssetId.Value : 0},
           guildId});
}

void LocalNotificationManager::UpdateGuildRankingPosition(bool showNotification) {
    const auto guild = OwnGuild();
    if (!guild) return;
    Bridge::Root& data = *GameServices::Data();
    const bool isSameGuild = std::exchange(_guildId, guild->Id) == guild->Id;
    const int before = std::exchange(_playerPosition, RankIn(*guild, data.Player));
    if (!showNotification || !isSameGuild || before == _playerPosition || IsAnyTutorialActive()) return;
    if (data.BattleMove.Present()) data.BattleMove.ChangedGuildRankingPosition = true;
    PanelsManager::ShowWithoutFail(PanelType::GuildRankingPositionChangedPanel,
                                   GuildRankingPositionChangedPanel::Config{before, _playerPosition});
}

void LocalNotificationManager::Queue(NotificationConfig toast) {
    _queue.push_back(std::move(toast));
    if (!CanShow() && _queue.size() > MostMissed) _queue.pop_front();
    if (!_showing.IsRunning()) Run(_showing, ShowAll());
}

bool LocalNotificationManager::CanShow() const {
    return !_isAway && std::ranges::any_of(_panelsManager->BackStack(), [this](PanelType type) {
        const auto screen = _panelsManager->FindCurrentPanel(type);
        return screen && screen->Settings().ShowsTopMenu && screen->IsVisible();
    });
}

Routine LocalNotificationManager::ShowAll() {
    while (!_queue.empty()) {
        co_await Until([this] { return CanShow(); });
        const NotificationConfig toast = std::move(_queue.front());
        _queue.pop_front();
        if (toast.GuildId == 0 || toast.GuildId == GameServices::Data()->Player.GuildId.Value)
            co_await toast.Slot->Play(toast.Config);
    }
}

}  // namespace Velmora
