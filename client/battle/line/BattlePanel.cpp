#include "client/battle/line/BattlePanel.h"

#include "client/battle/ObservedBattle.h"
#include "client/battle/emoji/EmojiTooltip.h"
#include "client/battle/line/AttackPointsTooltip.h"
#include "client/battle/line/BattleScores.h"
#include "client/battle/line/BattlegroundNameSetter.h"
#include "client/battle/line/LineOutcome.h"
#include "client/guild/widgets/GuildBanner.h"
#include "client/shell/GameServices.h"
#include "client/shell/alerts/ErrorNotifier.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "framework/core/routines/RoutineRunner.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

namespace {

bool IsNoPreview(const PanelConfig& config) {
    return config.Is<BattlePanel::Config>() && !config.As<BattlePanel::Config>().IsPreview;
}

std::int64_t MyGuildId() { return GameServices::Data()->Player.GuildId.Value; }

std::int64_t GuildOfTeam(const std::shared_ptr<const Bridge::Battle>& battle, int team) {
    if (!battle) return 0;
    const Bridge::BattleActionsBase& rules = battle->Actions();
    return team == 1 ? rules.GetGuild1(MyGuildId(), /*swap=*/true) : rules.GetGuild2(MyGuildId(), /*swap=*/true);
}

}  // namespace

class BattlePanelIsFullScreenCondition final : public IsFullScreenCondition {
    bool GetCondition(const PanelConfig& config) const override { return IsNoPreview(config); }
};

class BattlePanelShowBottomMenuCondition final : public ShowBottomMenuCondition {
    bool GetCondition(const PanelConfig& config) const override { return IsNoPreview(config); }
};

static const Registered<BattlePanel> registered{{"OnTapToClose", &BattlePanel::OnTapToClose},
                                                {"ShareLineInChat", &BattlePanel::ShareLineInChat}};
static const Registered<BattlePanelIsFullScreenCondition> isFullScreen;
static const Registered<BattlePanelShowBottomMenuCondition> showsBottomMenu;

// ---- Opening and closing

void BattlePanel::Setup(const PanelConfig& config, int tabIndex) {
    LiveBattlePanel::Setup(config, tabIndex);
    const Config opening = config.Is<Config>() ? config.As<Config>() : Config{.Line = -1};
    _isPreview = opening.IsPreview;
    _isPreviewSwitch->SetState(_isPreview);
    ShowLinePoints(opening.Line);
    if (_battlegroundName) _battlegroundName->Setup(opening.Line);
    SetupLine(opening.BattleId, opening.Line);
    _shareInfo->SetActive(!_isPreview && FindBattle());
}

void BattlePanel::OnDisable() {
    StopObservingUnlessShown(BattleId);
    LiveBattlePanel::OnDisable();
}

// The screen is reused, and the battle may take a while to come: nothing of the former line stays in sight.
void BattlePanel::Begin() {
    LiveBattlePanel::Begin();
    _lineState = LineState::Unknown;
    _linePoll.Stop();
    StopTimers();
    ShowRoll(false);
    ShowOutcome(false);
    _isWatchedOnlySwitch->SetState(FindBattle() && (!IsMyBattle() || IsLineFinished()));
    _totalScoreSwitch->SetState(false);
    HideAttackBonus();
    const LineScore score = GetLineScore();
    _battleScores->SetScores(score.Team1, score.Team2, true);
    ShowGuilds();
}

void BattlePanel::FetchBattle() {
    const auto battle = FindBattle();
    if (battle && !battle->WasFullUpdate) return AskForBattle();
    if (battle && !IsMyBattle()) GameServices::Game()->BattleActions.GetBattle(BattleId, /*addObserver=*/true);
    ShowBattle();
}

void BattlePanel::AskForBattle() {
    GameServices::Game()->BattleActions.GetBattle(BattleId, !IsMyBattle(), LateUntilDisabled([this] { ShowBattle(); }));
}

void BattlePanel::RequestRefreshedData() {
    LiveBattlePanel::RequestRefreshedData();
    if (!FindBattle() && !_isPreview) return CloseWhenOnTop();  // the server has forgotten it
    if (!IsEnabled()) return;                                   // it sets itself up when it comes back
    if (IsMyBattle())
        ShowBattle();
    else
        AskForBattle();
}

void BattlePanel::OnTapToClose() {
    if (!_isPreview) return;
    GameServices::GetService<PanelsManager>()->Close(2);
}

void BattlePanel::ShareLineInChat() {
    _shareInfo->SetActive(false);
    const auto answered = [this](bool isShared) {
        if (isShared) return ErrorNotifier::ShowAlert("I_INFO_SEND_TO_GUILD_CHAT");
        _shareInfo->SetActive(true);
    };
    GameServices::Game()->GuildActions.ShareBattleLine(BattleId, GuildOfTeam(FindBattle(), 2), LineIndex,
                                                       LateUntilDisabled(answered));
}

// ---- The battle

void BattlePanel::ShowAll() {
    ShowGuilds();
    UpdateScore(GetLineScore(), {}, true);
    ShowHeroesAtRest();
    UpdateLineState();
    RunUntilDisabled(_skirmishWatch, WatchSkirmish());
    _attackPoints->Setup(BattleId, LineIndex, IsMyBattle());
    UpdateTotalScore();
    if (!_isPreview) KeepScreenAwake(true);
}

bool BattlePanel::HasFighters() const {
    const auto battle = FindBattle();
    const auto teams = battle ? battle->Actions().GetTeams(MyGuildId(), LineIndex) : std::nullopt;
    return teams && !teams->Team1.empty() && !teams->Team2.empty();
}

void BattlePanel::ShowGuilds() {
    const auto battle = FindBattle();
    _guildBanner1->Setup(GuildOfTeam(battle, 1));
    _guildBanner2->Setup(GuildOfTeam(battle, 2));
    // In a battle of others the player has no hero who could show one.
    if (_emojiTooltip) _emojiTooltip->Object().SetActive(IsMyBattle());
}

void BattlePanel::ShowHeroesAtRest() { UpdateHeroes({.Teams = ShownTeams(nullptr), .TeamWon = TeamWon()}); }

void BattlePanel::OnBattleChanged() {
    UpdateLineState();
    UpdateTotalScore();
    if (!IsLineFinished()) return;
    UpdateScore(GetLineScore(), {}, true);
    ShowHeroesAtRest();
}

void BattlePanel::UpdateScore(LineScore score, const BattleData::FullTeams& fighters, bool instant) {
    score.Team1 -= UnseenScore();
    LiveBattlePanel::UpdateScore(score, fighters, instant);
    _battleScores->SetScores(score.Team1, score.Team2, instant);
}

void BattlePanel::UpdateTotalScore() {
    const auto battle = FindBattle();
    const auto* rules = battle ? battle->GetActions<Bridge::GuildBattleActions>() : nullptr;
    const BattleResult total = rules ? rules->GetResult(MyGuildId()) : BattleResult();
    _totalScore1->SetText(total.Team1);
    _totalScore2->SetText(total.Team2);
}

// ---- The line's time

void BattlePanel::UpdateLineState() {
    const auto battle = FindBattle();
    const LineState line = LineStateOf(battle.get(), LineIndex, GameServices::GetCurrentTimestamp());
    const LineState former = std::exchange(_lineState, line);

    const bool canRoll = line == LineState::Open && IsMyBattle();
    ShowRoll(canRoll);
    if (!canRoll) ShowHeldMoves();
    _isWatchedOnlySwitch->SetState(!canRoll);
    _totalScoreSwitch->SetState(line != LineState::Unknown && line != LineState::Upcoming);
    ShowOutcome(!HasTimeLeft(line));
    if (HasTimeLeft(line))
        StartTimers(Late(&BattlePanel::UpdateLineState));
    else
        StopTimers();
    if (line == LineState::TimeIsUp && HasTimeLeft(former)) {
        ShowHeroesAtRest();
        AskForLineState();
    }
}

void BattlePanel::ShowOutcome(bool isShown) {
    const auto battle = FindBattle();
    const int winner = TeamWon();
    // Without its fighters, which may never come, a line that somebody has won looks like a draw.
    const bool isKnown = !battle || winner != 0 || battle->Actions().GetTeams(MyGuildId(), LineIndex);
    _outcome->Object().SetActive(isShown && isKnown);
    if (!battle) return _outcome->SetupForgotten();  // such as that of an old line in the chat
    _outcome->Setup(*battle, LineIndex, winner == 0 ? 0 : GuildOfTeam(battle, winner));
}

void BattlePanel::AskForLineState() {
    GameServices::Game()->BattleActions.GetLineState(
        BattleId, LineIndex, LateUntilDisabled([this] {
            const auto battle = FindBattle();
            if (battle && battle->FinishedLinesCount.Present() && battle->FinishedLinesCount.Value <= LineIndex)
                RunUntilDisabled(_linePoll, After(1, [this] { AskForLineState(); }));
        }));
}

// ---- The attack bonus

Routine BattlePanel::WatchSkirmish() {
    UpdateAttackBonus();
    const auto battle = FindBattle();
    const auto* rules = battle ? battle->GetActions<Bridge::GuildBattleActions>() : nullptr;
    const std::int64_t start = rules ? rules->GetSkirmishModeTimestampForBattle() : 0;
    if (start < 1) co_return;
    co_await WaitForTimestamp(start, GameServices::GetCurrentTimestamp, 1);
    for (;;) {
        UpdateAttackBonus();
        co_await RealSeconds(1);
    }
}

void BattlePanel::UpdateAttackBonus() {
    if (IsMyBattle())
        ShowAttackBonus();
    else
        HideAttackBonus();
}

}  // namespace Velmora
