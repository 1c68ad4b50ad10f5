#include "client/battle/preview/BattlePreviewBackgroundController.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/core/routines/RoutineRunner.h"
#include "game/model/Root.h"

#include <algorithm>

namespace Velmora {

static const Registered<BattlePreviewBackgroundController> registered;

void BattlePreviewBackgroundController::Setup(std::shared_ptr<const Bridge::Battle> battle) {
    const auto& myGuildId = GameServices::Data()->Player.GuildId;
    if (!battle || !myGuildId.Present()) return;
    _battle = std::move(battle);
    _myGuildId = myGuildId.Value;
    UpdateLines();
    AwaitLivePhase();
}

void BattlePreviewBackgroundController::OnEnable() {
    // If the clock has leapt over the start, the wait is left alone: it ends by itself.
    Listen<Model::ServerTimestamp>([this] {
        if (_battle && !_livePhase.IsRunning()) AwaitLivePhase();
    });
}

void BattlePreviewBackgroundController::UpdateLines() {
    const int count = std::min(static_cast<int>(_lineSwitches.size()), _battle->LinesCount.Value);
    for (int line = 0; line < count; ++line)
        if (_lineSwitches[line]) _lineSwitches[line]->SetState(StatusOf(line));
}

BattlePreviewBackgroundController::LineStatus BattlePreviewBackgroundController::StatusOf(int line) const {
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    const LineTimestamps times = _battle->Actions().GetLineTimestamps(line);
    if (now < times.End) return now < times.Start ? LineStatus::Ongoing : LineStatus::Skirmish;
    const LineScore score = _battle->Actions().GetLineScore(_myGuildId, line);
    return score.Team1 > score.Team2 ? LineStatus::Won : LineStatus::Lost;
}

void BattlePreviewBackgroundController::AwaitLivePhase() {
    _livePhase.Stop();
    const std::int64_t start = _battle->LiveTimestamp.Value;
    if (GameServices::GetCurrentTimestamp() < start) RunUntilDisabled(_livePhase, UpdateLinesAt(start));
}

Routine BattlePreviewBackgroundController::UpdateLinesAt(std::int64_t timestamp) {
    co_await WaitForTimestamp(timestamp, GameServices::GetCurrentTimestamp, 0);
    UpdateLines();
}

}  // namespace Velmora
