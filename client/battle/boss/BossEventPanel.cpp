#include "client/battle/boss/BossEventPanel.h"

#include "client/battle/boss/BossEventRankingPanel.h"
#include "client/battle/boss/BossEventRankingPreview.h"
#include "client/battle/boss/BossEventRules.h"
#include "client/battle/boss/BossEventStreakBehaviour.h"
#include "client/battle/emoji/EmojiTooltip.h"
#include "client/battle/line/AttackBonus.h"
#include "client/battle/roll/BattlePlayButton.h"
#include "client/battle/scene/BattleLocationBase.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shell/widgets/AssetImageLoader.h"
#include "client/shell/widgets/PanelButtons.h"
#include "client/shell/widgets/TimerWithThresholdsBehaviour.h"
#include "engine/content/Registered.h"
#include "engine/text/Utf8.h"
#include "framework/core/routines/RoutineRunner.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

using GameServices::Data;

static const Registered<BossEventPanel> registered{{"OpenRanking", &BossEventPanel::OpenRanking}};

// ---- Opening and closing

void BossEventPanel::Setup(const PanelConfig& config, int tabIndex) {
    LiveBattlePanel::Setup(config, tabIndex);
    BattleId = config.As<Config>().BossEventId;
    _playButton->Setup(config.Is<Config>() ? std::optional(BattleId) : std::nullopt, LineIndex);
    _isSceneKnown = FindBattle() != nullptr;
    _location->Setup(BattleId, LineIndex);
    if (_emojiTooltip) _emojiTooltip->Setup(BattleId, LineIndex);
    if (IsEnabled()) Begin();
}

void BossEventPanel::OnEnable() {
    LiveBattlePanel::OnEnable();
    Listen<ScoreUpdateExecute>(&BossEventPanel::OnOwnResult);
    Listen<BattleActionEventData>([this](const BattleActionEventData& event) {
        if (_isWatching) OnBattleAction(event);
    });
    Listen<Bridge::BattleLog>([this] {
        if (_isWatching) _throttler.OncePerFrame<Bridge::BattleLog>(LateUntilDisabled(&BossEventPanel::OnBattleLog));
    });
    Begin();
}

void BossEventPanel::OnDisable() {
    KeepScreenAwake(false);
    _timer->StopAndHideTimer();
    LiveBattlePanel::OnDisable();
}

void BossEventPanel::Begin() {
    HasBattleData = _isWatching = false;
    DataUpdate.reset();
    _flyingScore = 0;
    ShowGoldBonusAndHelp();
    UpdateBattleState();
    // A frame later, so that the screen that goes has stopped watching its own battle.
    RunUntilDisabled(_beginning, AfterFrames(1, [this] { WatchEvent(); }));
}

void BossEventPanel::WatchEvent() {
    const auto game = GameServices::Game();
    game->BattleActions.ListenToBattle(BattleId, LineIndex);
    _isWatching = true;
    InitialSetup();
    game->BattleActions.GetBattle(BattleId, /*addObserver=*/false, LateUntilDisabled(&BossEventPanel::InitialSetup));
    game->PlayerActions.GetBossEventPlayersProfile(BattleId);
}

void BossEventPanel::RequestRefreshedData() {
    DataUpdate.reset();
    HasBattleData = false;
    if (BattleId != 0 && !FindBattle()) ForceClose();  // the server has forgotten it
}

void BossEventPanel::OpenRanking() {
    if (BattleId != 0)
        PanelsManager::Show(PanelType::BossEventRanking, BossEventRankingPanel::Config{.BossEventId = BattleId});
}

// ---- The battle

void BossEventPanel::InitialSetup() {
    const auto battle = FindBattle();
    if (battle && !std::exchange(_isSceneKnown, true)) _location->Setup(BattleId, LineIndex);
    ShowGoldBonusAndHelp();
    ShowHeroesAtRest(!battle || IsLineFinished());
    UpdateBattleState();
    RunUntilDisabled(_skirmishWatch, WatchSkirmish());
    UpdateRanking(true);
    HasBattleData = !RankBossFighters(*Data(), BattleId).empty();
    KeepScreenAwake(true);
}

void BossEventPanel::OnBattleLog() {
    if (!HasBattleData) return InitialSetup();
    UpdateBattleState();
    if (IsLineFinished()) ShowHeroesAtRest(true);
}

void BossEventPanel::ShowGoldBonusAndHelp() {
    const BossEventEntry event = BossEventOf(*Data(), BattleId);
    _goldBonusSwitch->SetState(event->GoldMultiplier.Value > 1);
    for (const auto& text : _goldBonusValues) text->SetText(event->GoldMultiplier.Value);
    _qmark->SetupTag("Q_" + ToUpperCase(event->Type.Value) + "_EVENT");
}

void BossEventPanel::ShowHeroesAtRest(bool hasWon) {
    BattleData::FullTeams teams;
    for (const auto& fighter : RankBossFighters(*Data(), BattleId))
        teams.Team1.push_back(BattleData::Fighter::CreateFrom(BattleId, LineIndex, *fighter));
    std::ranges::stable_sort(teams.Team1, std::greater(), &BattleData::Fighter::CurrentScore);
    UpdateHeroes(IsMyBattle(), std::move(teams), /*initialSetup=*/true, hasWon ? 1 : 0);
}

void BossEventPanel::UpdateBattleState() {
    const auto battle = FindBattle();
    const bool isOpen = battle && !IsLineFinished();
    const bool hasBegun = isOpen && battle->Actions().HasBegun(GameServices::GetCurrentTimestamp());
    ShowRoll(hasBegun);
    if (!isOpen) return _timer->StopAndHideTimer();

    _nearEndSwitch->SetState(0);
    const Bridge::BattleActionsBase& rules = battle->Actions();
    _timer->SetTimer(GameServices::GetCurrentTimestamp, hasBegun ? rules.GetEndTimestamp() : rules.GetStartTimestamp(),
                     Late([this] {
                         UpdateBattleState();
                         ShowHeroesAtRest(IsLineFinished());
                     }));
    if (const int margin = Data()->StaticGameSettings.BattleEndSecondsMargin.Value; margin > 0)
        _timer->AddThreshold(margin, Late(&BossEventPanel::HideTimerNearEnd));
}

// ---- Scores

void BossEventPanel::OnOwnResult(const ScoreUpdateExecute& event) {
    if (!DataUpdate) return;
    _flyingScore = DelayedScore();
    OnScoreUpdateExecute(event);
    UpdateAttackBonus(/*animateStreak=*/true);
}

void BossEventPanel::UpdateScore(LineScore score, const BattleData::FullTeams& fighters, bool instant) {
    LiveBattlePanel::UpdateScore(score, fighters, instant);
    const auto own = std::ranges::find(fighters.Team1, Data()->Player.Id.Value, &BattleData::Fighter::Id);
    if (own != fighters.Team1.end() && own->ScoreDiff() != 0) _flyingScore = 0;
    UpdateRanking(instant);
}

// Another's score must not give away the player's own, which is yet to be seen.
void BossEventPanel::UpdateRanking(bool initialSetup) {
    const std::int64_t held = DelayedScore() + _flyingScore;
    const int place = OwnBossPlace(*Data(), BattleId, held);
    _ranking->SetText(place > 0 ? std::to_string(place) : "–", held);
    _rankingPreview->Refresh(BattleId, held, initialSetup);
}

// ---- The attack bonus

Routine BossEventPanel::WatchSkirmish() {
    UpdateAttackBonus(false);
    const auto battle = FindBattle();
    const std::int64_t start = battle ? battle->Actions().GetStartSkirmishTimestamp() : 0;
    if (start <= GameServices::GetCurrentTimestamp()) co_return;
    co_await WaitForTimestamp(start, GameServices::GetCurrentTimestamp, 1);
    UpdateAttackBonus(false);
}

void BossEventPanel::UpdateAttackBonus(bool animateStreak) {
    _streak->Setup(BattleId, LateUntilDisabled([this] { UpdateAttackBonus(false); }), animateStreak);
    const auto streak = Data()->BossEventStreaks.GetBossEventStreak(BattleId, GameServices::GetCurrentTimestamp());
    const float bonus = (streak ? streak->Multiplier.Value : 0) + SkirmishBonus(FindBattle().get(), LineIndex) +
                        ShowMountBonus(*_horseActiveSwitch, *_horseIconLoader);
    _attackBonusSwitch->SetState(bonus > 0);
    if (bonus > 0) _attackBonusValue->SetText(bonus);
}

}  // namespace Velmora
