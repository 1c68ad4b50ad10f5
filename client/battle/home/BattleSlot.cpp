#include "client/battle/home/BattleSlot.h"

#include "client/battle/preview/BattlePreviewPanel.h"
#include "client/guild/KnownGuild.h"
#include "client/guild/widgets/GuildBanner.h"
#include "client/guild/widgets/GuildCountryFlag.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "framework/core/time/TimeUtils.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/GenericTimerBehaviour.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<BattleSlot> registered{{"EnterBattle", &BattleSlot::EnterBattle}};

namespace {

enum class BattleState { Upcoming, Running, Ended };

constexpr std::size_t DaysOfUnknownSeason = 30;

std::string TimeOfDay(std::int64_t timestamp) {
    const auto time = TimeUtils::TimestampToDateTime(timestamp);
    return TimeUtils::FormatHourMinutesFromSeconds((time - std::chrono::floor<std::chrono::days>(time)).count());
}

void ShowGuild(std::int64_t guildId, TextSetter& name, GuildBanner& banner, GuildCountryFlag& flag) {
    const auto guild = KnownGuild(guildId);
    name.SetText(guild ? guild->Name.Value : "");
    banner.Setup(guildId);
    flag.Setup(guild);
}

}  // namespace

void BattleSlot::Setup(std::shared_ptr<const Bridge::Battle> battle) {
    _battle = std::move(battle);
    const Bridge::Root& data = *GameServices::Data();
    const Bridge::BattleActionsBase& rules = _battle->Actions();
    const std::int64_t myGuildId = data.Player.GuildId.Value;

    ShowGuild(rules.GetGuild1(myGuildId, true), *_guild1Name, *_guildBanner1, *_guild1Flag);
    ShowGuild(rules.GetGuild2(myGuildId, true), *_guild2Name, *_guildBanner2, *_guild2Flag);
    _isItMyBattle = rules.IsMyBattle(myGuildId);

    const auto* guildRules = _battle->GetActions<Bridge::BattleActions>();
    const BattleResult result = guildRules ? guildRules->GetResult(myGuildId) : BattleResult();
    _scoreGuild1->SetText(result.Team1);
    _scoreGuild2->SetText(result.Team2);
    _battleIdLabel->SetText(_battle->Id);

    const std::int64_t start = rules.GetStartTimestamp();
    if (GameServices::GetCurrentTimestamp() < start)
        _endTimer->SetTimer(GameServices::GetCurrentTimestamp, start, Late(&BattleSlot::UpdateBattleState));
    else
        _endTimer->StopAndHideTimer();

    _skirmishNumber->SetText(_battle->SeasonDay.Value, data.LeaguePreview.Present()
                                                           ? data.LeaguePreview.GetAllDays().size()
                                                           : DaysOfUnknownSeason);
    _skirmishTime->SetText(TimeOfDay(start), TimeOfDay(rules.GetEndTimestamp()));
    UpdateBattleState();
}

void BattleSlot::UpdateBattleState() {
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    if (!_battle || now < _battle->Actions().GetStartTimestamp())
        _battleStateSwitch->SetState(BattleState::Upcoming);
    else
        _battleStateSwitch->SetState(_battle->Actions().GetEndTimestamp() < now ? BattleState::Ended
                                                                                : BattleState::Running);
}

void BattleSlot::EnterBattle() {
    if (!_battle || _battle->Id == 0) return;
    PanelsManager::Show(PanelType::BattlePreview,
                        BattlePreviewPanel::Config{.BattleId = _battle->Id, .AddObserver = !_isItMyBattle});
}

}  // namespace Velmora
