#include "client/shell/stats/FlyIn.h"

#include "client/shell/GameServices.h"
#include "game/model/Root.h"

namespace Velmora {
namespace {

void RaiseDelay(Stat stat, int updateNumber) {
    if (stat == Stat::Energy) GameServices::Rise(EnergyUpdateDelay(updateNumber));
    if (stat == Stat::Xp) GameServices::Rise(XpUpdateDelay(updateNumber));
    if (stat == Stat::Gems) GameServices::Rise(GemsUpdateDelay(updateNumber));
}

void RaiseExecute(Stat stat, int updateNumber, Vector2 start, bool flies) {
    if (stat == Stat::Energy) GameServices::Rise(EnergyUpdateExecute(updateNumber, start, flies));
    if (stat == Stat::Xp) GameServices::Rise(XpUpdateExecute(updateNumber, start, flies));
    if (stat == Stat::Gems) {
        GemsUpdateExecute gems(updateNumber, start);
        gems.AnimateCurrency = flies;
        GameServices::Rise(gems);
    }
}

}  // namespace

void FlyIn::Now(Vector2 start, Stats stats) {
    FlyIn gains;
    gains.Hold(std::move(stats));
    gains.ReleaseFrom(start);
}

void FlyIn::Hold(Stats stats, int updateNumber) {
    if (updateNumber != _updateNumber) Release();
    _updateNumber = updateNumber;
    for (const Stat stat : stats) {
        if (std::ranges::count(_held, stat) > 0) continue;
        _held.push_back(stat);
        RaiseDelay(stat, updateNumber);
    }
}

void FlyIn::Hold(Stats stats) {
    const auto data = GameServices::Data();
    if (!data || !data->Player.Present()) return;
    // What comes with a new level flies when the player collects the level's rewards.
    if (data->LevelUpRewards.CameWith(data->Player))
        std::erase_if(stats, [](Stat stat) { return stat == Stat::Energy || stat == Stat::Gems; });
    Hold(std::move(stats), data->Player.UpdateNumber());
}

void FlyIn::ReleaseFrom(Vector2 start, const Stats& stats) {
    for (const Stat stat : stats)
        if (std::erase(_held, stat) > 0) RaiseExecute(stat, _updateNumber, start, /*flies=*/true);
}

void FlyIn::Release() {
    for (const Stat stat : std::exchange(_held, {})) RaiseExecute(stat, _updateNumber, {}, /*flies=*/false);
}

}  // namespace Velmora
