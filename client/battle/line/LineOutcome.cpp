#include "client/battle/line/LineOutcome.h"

#include "client/battle/GuildPair.h"
#include "client/battle/results/BattleSummaryPanel.h"
#include "client/guild/widgets/GuildBanner.h"
#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "framework/core/utils/RomanNumerals.h"
#include "framework/ui/ILocalization.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<LineOutcome> registered{{"ClaimReward", &LineOutcome::ClaimReward}};

namespace {

std::string NameOf(std::int64_t guildId) {
    const auto guild = KnownGuild(guildId);
    return guild ? guild->Name.Value : "";
}

std::shared_ptr<const Bridge::Gift> RewardOf(std::int64_t battleId) {
    const auto battle = GameServices::Data()->BattleLog.GetBattle(battleId);
    return battle ? WaitingResultOf(*battle) : nullptr;
}

}  // namespace

void LineOutcome::Setup(const Bridge::Battle& battle, int lineIndex, std::int64_t winnerId) {
    _battleId = battle.Id;
    const std::string outpost = RomanNumerals::ToRoman(lineIndex + 1u);
    const bool isBattleOver = battle.Actions().HasEnded(GameServices::GetCurrentTimestamp());
    _isBattleOver->SetState(isBattleOver);
    _outpost->Setup(isBattleOver ? "T_BATTLE_GOES_TO" : "T_TOAST_OUTPOST");
    _outpost->SetText(outpost);
    if (!isBattleOver) return ShowWinner(winnerId);

    const BattleSides sides = SidesOf(&battle, GameServices::Data()->Player.GuildId.Value);
    _score1->SetText(sides.Score1);
    _score2->SetText(sides.Score2);
    _lineWinner->SetText(outpost, [winnerId] {
        return winnerId == 0 ? FindLocalization()->Translate("T_LINE_NOBODY") : EscapeTags(NameOf(winnerId));
    });
    ShowWinner(sides.Score1 == sides.Score2 ? 0 : sides.IsWon() ? sides.Guild1 : sides.Guild2);
    ShowReward();
}

void LineOutcome::SetupForgotten() {
    _battleId = 0;
    _isBattleOver->SetState(false);
    _result->SetState(Result::Forgotten);
}

void LineOutcome::ClaimReward() {
    if (const auto reward = RewardOf(_battleId))
        PanelsManager::Show(PanelType::BattleSummary, BattleSummaryPanel::Config{.GiftId = reward->Id});
}

void LineOutcome::OnEnable() {
    Listen<Bridge::Gifts>(&LineOutcome::ShowReward);  // it comes a little after the end
    ShowReward();
}

void LineOutcome::ShowWinner(std::int64_t guildId) {
    _result->SetState(guildId == 0 ? Result::Draw : Result::Won);
    if (guildId == 0) return;
    _winner->SetText(NameOf(guildId));
    _banner->Setup(guildId);
}

void LineOutcome::ShowReward() { _hasReward->SetState(RewardOf(_battleId) != nullptr); }

}  // namespace Velmora
