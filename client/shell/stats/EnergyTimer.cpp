#include "client/shell/stats/EnergyTimer.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/ui/texts/GenericTimerBehaviour.h"
#include "framework/ui/texts/TextSetter.h"
#include "framework/ui/texts/TimeFormatter.h"
#include "game/model/Root.h"
#include "game/runtime/rules/PlayerHandler.h"

#include <fmt/format.h>

namespace Velmora {
namespace {

const Registered<EnergyTimer> registered;

std::string TimeOfDay(std::int64_t timestamp) {
    const auto local = TimeFormatter::DateFromTimestamp(static_cast<double>(timestamp));
    const std::chrono::hh_mm_ss time(local - std::chrono::floor<std::chrono::days>(local));
    return fmt::format("{:02}:{:02}:{:02}", time.hours().count(), time.minutes().count(), time.seconds().count());
}

}  // namespace

void EnergyTimer::OnEnable() {
    Listen<Bridge::Player>(&EnergyTimer::Refresh);
    Refresh();
}

void EnergyTimer::Refresh() {
    const auto data = GameServices::Data();
    const auto handler = GameServices::TryGetService<PlayerHandler>();
    const bool renews = data && data->Player.Present() && handler &&
                        GameServices::GetCurrentTimestamp() < handler->MaxEnergyTimestamp();
    if (_lastRenew) _lastRenew->Object().SetActive(renews);
    if (renews) {
        _lastRenew->SetText(TimeOfDay(data->Player.EnergyLastRenewTimestamp.Value));
        if (_timerToMax) _timerToMax->SetTimer(GameServices::GetCurrentTimestamp, handler->MaxEnergyTimestamp());
        _timerToNext->SetTimer(GameServices::GetCurrentTimestamp, handler->NextEnergyTimestamp());
    } else {
        if (_timerToMax) _timerToMax->StopAndHideTimer();
        _timerToNext->StopAndHideTimer();
    }
}

}  // namespace Velmora
