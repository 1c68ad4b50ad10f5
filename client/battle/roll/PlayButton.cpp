#include "client/battle/roll/PlayButton.h"

#include "client/battle/roll/RollMultiplier.h"
#include "client/battle/roll/RollRules.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "engine/input/Button.h"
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
    CanRun = ReceivedBattleMove = _haveDiceEnded = true;
}

void PlayButton::OnDisable() {
    SetAutoMode(false);
    _sendStatsUpdateDelay = _wasAutoModeActive = false;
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
    if (_isAutoMode) return SetAutoMode(false);
    Run();
    if (_holdDelaySec <= 0 || !IsEnabled()) return;
    RunUntilDisabled(_holdWatch, After(_holdDelaySec, [this] {
                         SetAutoMode(true);
                         Run();
                     }));
}

void PlayButton::SetAutoMode(bool isAuto) {
    if (_isAutoMode == isAuto) return;
    Services::Log().Info(fmt::format("setting auto mode: {}", isAuto));
    _isAutoMode = isAuto;
    _holdWatch.Stop();
    _autoRun.Stop();
    _multiplier->SaveMultiplier(isAuto);
    Component::Run(AfterFrames(1, [this] { _autoModeSwitch->SetState(_isAutoMode); }));
}

// ---- One roll

void PlayButton::OnRollSent() {
    RiseRollResultEvent(std::nullopt);
    CanRun = ReceivedBattleMove = _haveDiceEnded = false;
    _sendStatsUpdateDelay = true;
    Rise(DiceRollEventData{ActionType::Start, BattleId, LineNo});
}

void PlayButton::OnBattleMove(const Bridge::BattleMove& move) {
    if (move.Slots.Size() != DiceCount) {
        Services::Log().Error("wrong roll result");
        CanRun = true;
        return;
    }
    ReceivedBattleMove = true;
    if (!std::exchange(_sendStatsUpdateDelay, false)) return;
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
    _haveDiceEnded = true;
    CanRun = !event.Move || _screens.empty();
    if (!CanRun) {
        _wasAutoModeActive = _isAutoMode;
        SetAutoMode(false);
    }
    if (!event.Move || !_isAutoMode) return;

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
    if (!_haveDiceEnded || !_screens.empty()) return;

    CanRun = true;
    if (!std::exchange(_wasAutoModeActive, false)) return;
    SetAutoMode(true);
    Run();
}

// ---- What breaks it off

void PlayButton::OnRollError() {
    SetAutoMode(false);
    Rise(DiceRollEventData{ActionType::Error, BattleId, LineNo});
    CanRun = ReceivedBattleMove = _haveDiceEnded = true;
}

void PlayButton::OnApplicationPause(bool isPaused) {
    if (isPaused) SetAutoMode(false);
}

}  // namespace Velmora
