/*
 * Works out when energy is due from the last renewal and the current interval, and keeps one
 * refresh planned for the nearest due time. Each update of the player replaces that plan, so a
 * refresh that brings new player data leads to the next one.
 */
#include "game/runtime/rules/PlayerHandler.h"

#include "framework/core/ServiceLocator.h"
#include "game/model/Root.h"
#include "game/runtime/rules/ServerTime.h"

namespace Velmora {

PlayerHandler::PlayerHandler(const Bridge::Root& data, Callback<> updatePlayerData)
    : _data(data), _updatePlayerData(std::move(updatePlayerData)) {
    Listen<Bridge::Player>(&PlayerHandler::PlanRefresh);
    Services::Core()->AddService(this);
}

std::int64_t PlayerHandler::GetCurrentTimestamp() const { return _data.ServerTimestamp.GetCurrentTimestamp(); }

std::int64_t PlayerHandler::GetEnergyRenewInterval() const {
    const bool hasPass = _data.Player.SeasonPassData.IsPremiumActive(GetCurrentTimestamp());
    return (hasPass ? _data.Setup.EnergyRenewIntervalPassSeconds : _data.Setup.EnergyRenewIntervalSeconds).Value;
}

std::int64_t PlayerHandler::NextEnergyTimestamp() const { return TimestampAfter(1); }

std::int64_t PlayerHandler::MaxEnergyTimestamp() const {
    // With a last renewal at 1000, an interval of 300 and 7 of 10 energy, this gives 1000 + 3 *
    // 300 = 1900.
    return TimestampAfter(_data.Setup.EnergyLimit.Value - _data.Player.Energy.Value);
}

std::int64_t PlayerHandler::TimestampAfter(std::int64_t points) const {
    return _data.Player.EnergyLastRenewTimestamp.Value + points * GetEnergyRenewInterval();
}

void PlayerHandler::PlanRefresh() {
    _refresh.Stop();
    std::optional<std::int64_t> next;
    // Only times still ahead count: at 1000, energy due at 1300 and a mount expiring at 1200 give
    // 1200. If neither is ahead, nothing is planned.
    for (const std::int64_t due : {NextEnergyTimestamp(), _data.Player.Mount.ExpiredTime.Value})
        if (GetCurrentTimestamp() < due) next = std::min(next.value_or(due), due);
    if (next) Run(_refresh, AtServerTime(_data, *next, _updatePlayerData));
}

}  // namespace Velmora
