/*
 * Filters the season's chests by the server's time and the player's level. The badge and the seen
 * list both start from that filtered list, which is worked out anew for each question.
 */
#include "game/runtime/rules/PlayerChests.h"

#include "game/model/Root.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/LocalDataManager.h"

#include <algorithm>

namespace Velmora {

PlayerChests::PlayerChests(const Bridge::Root& data, LocalDataManager& localDataManager)
    : _data(data), _seenChests(localDataManager.SeenChests) {
    Listen<DailyReloadTimestampChangedEventData>([this](const DailyReloadTimestampChangedEventData& event) {
        // The event alone is not enough: the list is emptied only if the player has been reloaded
        // since the previous timestamp.
        if (_data.Player.WasReloadedSince(event.PreviousReloadTimestamp)) _seenChests.Set({});
    });
}

PlayerChests::ChestList PlayerChests::Get() const {
    if (!_data.Player.Present()) return {};
    const std::int64_t now = _data.ServerTimestamp.GetCurrentTimestamp();
    return _data.Season.Chests.FindAll([&](const Bridge::SeasonChest& chest) {
        // A chest without a catalogue entry is left out, as its level requirement is not known.
        const auto described = _data.StaticChests.GetChest(chest.Id.Value);
        return chest.AreMetRequirements(now) && described && described->AreMetRequirements(_data.Player.Level.Value);
    });
}

bool PlayerChests::IsSomethingNew(std::int64_t keysAmount) const {
    return keysAmount > 0 && std::ranges::any_of(Get(), [this](const auto& chest) { return IsNew(chest->Id.Value); });
}

void PlayerChests::MarkAsSeenAll() {
    std::vector<std::int64_t> ids;
    for (const auto& chest : Get()) ids.push_back(chest->Id.Value);
    // This replaces the list, so a chest that cannot be opened now is forgotten and will count as
    // new later.
    _seenChests.Set(std::move(ids));
}

}  // namespace Velmora
