#include "client/battle/roll/PlayButton.h"

#include "client/battle/roll/RollMultiplier.h"
#include "client/battle/roll/RollRules.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "engine/input/Button.h"
#include "engine/input/Input.h"
#include "engine/input/PointerEvent.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/Root.h"

#include <algorithm>
#include <fmt/format.h>

namespace Velmora {

namespace {

using GameServices::Rise;
using ActionType = DiceRollEventData::ActionType;

constexpr int ResultDelayMilliseconds = 200;

const Registered<PlayButton> registered{Unnamed};

}  // namespace

void PlayButton::Setup(std::optional<std::int64_t> battleId, std::optional<int> lineNo) {
    BattleId = battleId;
    LineNo = lineNo;
}

RollMultiplier& PlayButton::Multiplier() const { return *_multiplier; }

void PlayButton::OnEnable() {
    Listen<Bridge::BattleMove>(&PlayButton::OnBattleMove);
    Listen<ShowRollResultEventData>(&PlayButton::OnShowRollResult);
    Listen<DiceAnimationFinishedEventData>(&PlayButton::OnDiceFinished);
    if (const auto panels = GameServices::TryGetService<PanelsManager>())
        Listen(panels->PanelClosedEvent, &PlayButton::OnPanelClosed);
}

void PlayButton::OnDisable() {
    if (_autoMode != AutoMode::Off) ChangeAutoMode(AutoMode::Off);
    _stage = Stage::Idle;
    _screens.clear();
}

// ---- Pressing

bool PlayButton::OnPointer(const PointerEvent& event) {
    if (event.What == PointerEvent::Kind::Down) {
        if (event.IsInteractable && _button->IsInteractable()) Press();
        return true;
    }
    if (event.What == PointerEvent::Kind::Up) _holdWatch.Stop();
    return false;
}

void PlayButton::Press() {
    if (IsAutoMode()) {
        Input::Current().NoteChangeOf(Object());  // a double tap only stops it, too
        return SetAutoMode(false);
    }
    const bool hasRolled = Run();
    if (_holdDelaySec <= 0 || !IsEnabled()) return;
    _rollsOnceMore = !hasRolled && !IsFree();
    RunUntilDisabled(_holdWatch, After(_holdDelaySec, [this] {
                         SetAutoMode(true);
                         Run();
                     }));
}

void PlayButton::SetAutoMode(bool isAuto) {
    if (IsAutoMode() != isAuto) ChangeAutoMode(isAuto ? AutoMode::On : AutoMode::Off);
}

void PlayButton::ChangeAutoMode(AutoMode mode) {
    _autoMode = mode;
    Services::Log().Info(fmt::format("setting auto mode: {}", IsAutoMode()));
    _rollsOnceMore = false;
    _holdWatch.Stop();
    _autoRun.Stop();
    _multiplier->SaveMultiplier(IsAutoMode());
    Component::Run(AfterFrames(1, [this] { _autoModeSwitch->SetState(IsAutoMode()); }));
}

// ---- One roll

void PlayButton::OnRollSent() {
    _rollsOnceMore = false;
    _autoRun.Stop();
    RiseRollResultEvent(std::nullopt);
    _stage = Stage::Sent;
    Rise(DiceRollEventData{ActionType::Start, BattleId, LineNo});
}

void PlayButton::OnBattleMove(const Bridge::BattleMove& move) {
    if (move.Slots.Size() != DiceCount) {
        Services::Log().Error("wrong roll result");
        return OnRollError();
    }
    if (_stage != Stage::Sent) return;
    _stage = Stage::Answered;
    Rise(EnergyUpdateDelay(move.UpdateNumber()));
    Rise(XpUpdateDelay(move.UpdateNumber()));
    Rise(ShieldsUpdateDelay(move.UpdateNumber()));
    Rise(GemsUpdateDelay(move.UpdateNumber()));
    Rise(LevelUpdateDelay(move.UpdateNumber()));
}

RollResultEventData PlayButton::ResultOf(const Bridge::BattleMove& move) const {
    return {.Slots = SymbolsOf(move),
            .RewardType = move.Type.Value,
            .Value = move.Amount.Value,
            .CritResult = move.Type.Value == RollSlotType::Crit ? &move.CritResult : nullptr,
            .UpdateNumber = move.UpdateNumber(),
            .WasLevelUp = move.WasLevelUp,
            .BattleId = BattleId,
            .LineNo = LineNo};
}

// The result is read now: by the time it is shown, the next roll may have replaced the move.
void PlayButton::OnShowRollResult(const ShowRollResultEventData& event) {
    if (!event.Move) return;
    const RollResultEventData result = ResultOf(*event.Move);
    _screens = ScreensOf(result);
    Services::Core()->CallDelayer.TryToDelayCall(ResultDelayMilliseconds,
                                                 LateUntilDisabled([this, result] { RiseRollResultEvent(result); }));
}

void PlayButton::RiseRollResultEvent(const std::optional<RollResultEventData>& result) {
    _rollResultEvent(result);
    if (result) Rise(*result);
}

void PlayButton::OnDiceFinished(const DiceAnimationFinishedEventData& event) {
    if (!_screens.empty()) {
        _stage = Stage::WaitingForScreens;
        if (IsAutoMode()) ChangeAutoMode(AutoMode::Interrupted);
        return;
    }
    _stage = Stage::Idle;
    if (!event.Move || !(IsAutoMode() || _rollsOnceMore)) return;

    const std::vector<RollSlotType> symbols = SymbolsOf(*event.Move);
    if (std::ranges::adjacent_find(symbols, std::not_equal_to()) == symbols.end())
        Run();
    else
        RunUntilDisabled(_autoRun, After(_autoRunDelaySec, [this] { Run(); }));
}

void PlayButton::OnPanelClosed(const PanelsManager::Panel& panel) {
    if (_screens.erase(panel.Type()) == 0) return;
    if (panel.Type() == PanelType::LevelUp && GameServices::Data()->BattleMove.ChangedGuildRankingPosition)
        _screens.insert(PanelType::GuildRankingPositionChangedPanel);
    if (_stage != Stage::WaitingForScreens || !_screens.empty()) return;

    _stage = Stage::Idle;
    if (_autoMode != AutoMode::Off)
        RunUntilDisabled(_autoRun, AfterFrames(1, [this] { RollOn(); }));
    else
        Input::Current().ExpectMoreTapsOn(Object());  // the screen's button may have been where this one is
}

// Another screen, such as the shop, closes those of the result first, and then the one on which the button is.
void PlayButton::RollOn() {
    if (Object().GetAbove<GamePanel>()->IsClosed()) return;
    ChangeAutoMode(AutoMode::On);
    Run();
}

// ---- What breaks it off

void PlayButton::OnRollError() {
    SetAutoMode(false);
    Rise(DiceRollEventData{ActionType::Error, BattleId, LineNo});
    _stage = Stage::Idle;
}

void PlayButton::OnApplicationPause(bool isPaused) {
    if (isPaused) SetAutoMode(false);
}

}  // namespace Velmora
