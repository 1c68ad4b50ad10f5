#include "client/battle/boss/BossEventPanel.h"

#include "client/battle/boss/BossEventRankingPanel.h"
#include "client/battle/boss/BossEventRankingPreview.h"
#include "client/battle/boss/BossEventRules.h"
#include "client/battle/boss/BossEventStreakBehaviour.h"
#include "client/battle/line/LineState.h"
#include "client/battle/scene/BattleLocationBase.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shell/widgets/PanelButtons.h"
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
    SetupLine(config.As<Config>().BossEventId, 0);
    _wasLocationSetUpWithBattle = FindBattle() != nullptr;
}

void BossEventPanel::Begin() {
    LiveBattlePanel::Begin();
    ShowGoldBonusAndHelp();
    UpdateBattleState();
}

void BossEventPanel::FetchBattle() {
    ShowBattle();
    const auto game = GameServices::Game();
    game->BattleActions.GetBattle(BattleId, /*addObserver=*/false, LateUntilDisabled([this] { ShowBattle(); }));
    game->PlayerActions.GetBossEventPlayersProfile(BattleId);
}

void BossEventPanel::RequestRefreshedData() {
    LiveBattlePanel::RequestRefreshedData();
    if (BattleId != 0 && !FindBattle()) return CloseWhenOnTop();  // the server has forgotten it
    if (IsEnabled()) ShowBattle();
}

void BossEventPanel::OpenRanking() {
    if (BattleId != 0)
        PanelsManager::Show(PanelType::BossEventRanking, BossEventRankingPanel::Config{.BossEventId = BattleId});
}

// ---- The battle

void BossEventPanel::ShowAll() {
    const auto battle = FindBattle();
    if (battle && !std::exchange(_wasLocationSetUpWithBattle, true)) _location->Setup(BattleId, LineIndex);
    ShowGoldBonusAndHelp();
    ShowHeroesAtRest(!battle || IsLineFinished());
    UpdateBattleState();
    RunUntilDisabled(_skirmishWatch, WatchSkirmish());
    UpdateRanking(true);
    KeepScreenAwake(true);
}

bool BossEventPanel::HasFighters() const { return !RankBossFighters(*Data(), BattleId).empty(); }

void BossEventPanel::OnBattleChanged() {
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
    AddOurFighter(teams.Team1);
    UpdateHeroes({.Teams = std::move(teams), .InitialSetup = true, .TeamWon = hasWon ? 1 : 0});
}

void BossEventPanel::UpdateBattleState() {
    const auto battle = FindBattle();
    const LineState line = LineStateOf(battle.get(), LineIndex, GameServices::GetCurrentTimestamp());
    ShowRoll(line == LineState::Open);
    _isOverSwitch->SetState(line == LineState::TimeIsUp || line == LineState::Finished);
    if (line != LineState::Open) ShowHeldMoves();
    if (!HasTimeLeft(line)) return StopTimers();
    StartTimers(Late([this] {
        UpdateBattleState();
        ShowHeroesAtRest(IsLineFinished());
    }));
}

// ---- Scores

void BossEventPanel::UpdateScore(LineScore score, const BattleData::FullTeams& fighters, bool instant) {
    LiveBattlePanel::UpdateScore(score, fighters, instant);
    UpdateRanking(instant);
}

// Another's score must not give away the player's own, which is yet to be seen.
void BossEventPanel::UpdateRanking(bool initialSetup) {
    const std::int64_t held = UnseenScore();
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
    ShowAttackBonus(streak ? streak->Multiplier.Value : 0);
}

}  // namespace Velmora
