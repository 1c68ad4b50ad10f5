/*
 * Fills the preview of a training battle from the local battle log and animates it for the
 * tutorial. Setup passes the battle to the lines, header and info, then ShowTimeLeft points the
 * header's timer at the skirmish.
 */
#include "client/tutorial/training/TrainingPreviewPanel.h"

#include "client/battle/preview/BattleChampionAndTankInfo.h"
#include "client/battle/preview/BattleLineGroups.h"
#include "client/battle/preview/BattlePreviewBackgroundController.h"
#include "client/battle/preview/BattlePreviewHeader.h"
#include "client/shell/GameServices.h"
#include "client/tutorial/InitialTutorial_ServerData.h"
#include "client/tutorial/training/Pulse.h"
#include "client/tutorial/training/TrainingLineSlot.h"
#include "client/tutorial/training/Trainings.h"
#include "engine/content/Registered.h"
#include "engine/input/ScrollRect.h"
#include "engine/motion/Tween.h"
#include "framework/ui/texts/GenericTimerBehaviour.h"
#include "game/model/Root.h"

namespace Velmora {

namespace {

const Registered<TrainingPreviewPanel> registered;

// Walks everything below the lines and calls the given method on the active slots, each with the
// same line index. The slot itself decides whether it shows that line.
void ToOutpost(SceneObject& lines, void (TrainingLineSlot::*change)(int)) {
    lines.ForEachBelow([change](SceneObject& object) {
        if (const auto slot = object.Get<TrainingLineSlot>(); slot && object.IsActive())
            (*slot.*change)(InitialTutorial_ServerData::SkirmishLine);
    });
}

}  // namespace

void TrainingPreviewPanel::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    const Bridge::Root& data = *GameServices::Data();
    const auto battle = data.BattleLog.GetBattle(config.Is<Config>() ? config.As<Config>().BattleId : 0);
    _lines->Setup(battle.get(), false, {});
    _header->Setup(battle, data.Player.GuildId.Value);
    // Comes after the header's Setup because it sets the header's own timer.
    ShowTimeLeft(Trainings::Find(battle ? battle->Id : 0));
    _info->SetupIfOwn(battle);
    if (_backgroundController) _backgroundController->Setup(battle);
}

// Counts down to the skirmish's end, not to the battle's. The skirmish's time stands still until the player starts it.
void TrainingPreviewPanel::ShowTimeLeft(const std::shared_ptr<TrainingData>& training) {
    if (!training || !training->Skirmish) return;
    // Gives the time since the end, which is negative until then: at 940 with an end of 1000 it is
    // -60, and the timer runs towards 0. The end is asked for anew on each call because it moves
    // along with the clock until the start.
    const auto sinceEnd = [training] {
        const std::int64_t now = GameServices::GetCurrentTimestamp();
        return now - training->Skirmish->EndTimestamp(now);
    };
    _timer->SetTimer(sinceEnd, 0);
}

void TrainingPreviewPanel::Bump(int times) { Run(Pulse(_headerRect, 1.1f, 0.25, times)); }

void TrainingPreviewPanel::AddCanvasToOutpost() { ToOutpost(_lines->Object(), &TrainingLineSlot::AddCanvas); }
void TrainingPreviewPanel::RemoveCanvasToOutpost() { ToOutpost(_lines->Object(), &TrainingLineSlot::RemoveCanvas); }

void TrainingPreviewPanel::ScrollUp(float duration) { Run(_scrolling, Scroll(duration)); }

Routine TrainingPreviewPanel::Scroll(float duration) {
    const std::function<void(float)> move = [this](float way) {
        // The curve's value is scaled, so a curve ending at 1 stops at 0.9 of the scroll range.
        // The tween is linear because the curve alone shapes the movement.
        _scroll->SetVerticalNormalizedPosition(0.9f * _curve(way));
    };
    _scroll->Vertical = true;
    co_await Tween(duration, move, EasingType::Linear);
    _scroll->Vertical = false;
}

}  // namespace Velmora
