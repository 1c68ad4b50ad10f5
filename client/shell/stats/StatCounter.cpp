#include "client/shell/stats/StatCounter.h"

#include "client/shell/stats/CurrencyAnimator.h"
#include "engine/motion/Tween.h"
#include "framework/core/Services.h"

#include <fmt/format.h>

namespace Velmora {
namespace {

constexpr int FramesToHoldBack = 10;
constexpr float CountSeconds = 1;

struct Reading {
    std::int64_t Final, Gain;
    bool IsCounted;  // the number runs to its value; the others jump
};

Reading Read(Stat stat, const PlayerDataDiff& player) {
    switch (stat) {
        case Stat::Xp: return {player.XpFinal, player.XpDiff, false};
        case Stat::Energy: return {player.EnergyFinal, player.EnergyDiff, true};
        case Stat::Gems: return {player.GemsFinal, player.GemsDiff, true};
        case Stat::Shields: return {player.ShieldsFinal, player.ShieldsDiff, false};
        case Stat::Level: break;
    }
    return {player.Level, 0, false};
}

void Log(std::string_view text) { Services::Log().Info(text); }

}  // namespace

StatCounter::StatCounter(Stat stat, Ref<CurrencyAnimator> animator, Write write)
    : _stat(stat), _animator(std::move(animator)), _write(std::move(write)) {}

void StatCounter::OnPlayer(const PlayerDataDiff& player) {
    const std::int64_t value = Read(_stat, player).Final;
    // Energy that is held back stays so until it changes again. The others catch up with any later update.
    if (value == _recorded && (_stat == Stat::Energy || value == _shown)) return;

    Log(fmt::format("will update player stat: {}", NameOf(_stat)));
    _recorded = value;
    Change& change = _changes[player.UpdateNumber];  // the client's own changes have the number of the last update
    change.Player = player;
    if (change.IsHeld) return;
    Run(change.LettingThrough, AfterFrames(FramesToHoldBack, [this, player] {
            Log(fmt::format("updating player data after delay, type: {}", NameOf(_stat)));
            if (LetThrough(player)) SetOut(CountSeconds);
        }));
}

void StatCounter::Hold(int updateNumber) {
    if (updateNumber == 0 || _shown < 0) return;  // there is no number yet that it could keep
    Log(fmt::format("top stats: wait for update number: {} type: {}", updateNumber, NameOf(_stat)));
    Change& change = _changes[updateNumber];
    change.IsHeld = true;
    change.LettingThrough.Stop();
}

void StatCounter::Release(const DataUpdateExecute& release, bool flies) {
    const auto taken = _changes.extract(release.UpdateNumber);
    if (!taken) return;
    Change& change = taken.mapped();
    change.LettingThrough.Stop();
    if (!change.Player) return;

    const bool isNewest = LetThrough(*change.Player);
    const std::int64_t gain = Read(_stat, *change.Player).Gain;
    if (flies && gain != 0) {
        // This fly-in may take the place of a newer change's, so the number sets out for whichever is the target then.
        const auto onCollect = Late([this](float seconds) { SetOut(seconds); });
        if (!_animator->Animate(release.AnimationStart, onCollect, gain)) SetOut(0);
    } else if (isNewest) {
        SetOut(flies ? 0 : CountSeconds);
    }
}

void StatCounter::CatchUp(const PlayerDataDiff& player) {
    _recorded = -1;
    OnPlayer(player);
}

void StatCounter::ForgetChanges() {
    _changes.clear();
    _recorded = -1;
}

bool StatCounter::LetThrough(const PlayerDataDiff& player) {
    if (player.UpdateNumber < _newestLetThrough) return false;
    _newestLetThrough = player.UpdateNumber;
    _target = player;
    return true;
}

void StatCounter::SetOut(float countSeconds) {
    const auto target = std::exchange(_target, std::nullopt);
    if (!target) return;
    const Reading reading = Read(_stat, *target);
    const auto step = [this, target = *target, from = static_cast<double>(_shown), to = reading.Final](float share) {
        _shown = share == 1 ? to : static_cast<std::int64_t>(Lerp(from, static_cast<double>(to), share));
        _write(Shown(), target);
    };
    Run(_counting, Tween(reading.IsCounted ? countSeconds : 0, step, EasingType::Linear));
}

}  // namespace Velmora
