#include "client/battle/preview/BattleChampionAndTankInfo.h"

#include "client/battle/GuildPair.h"
#include "client/guild/widgets/GuildBanner.h"
#include "client/hero/portrait/HeroAvatar.h"
#include "client/shell/GameServices.h"
#include "client/shell/players/UserAvatar.h"
#include "engine/content/Registered.h"
#include "framework/core/routines/RoutineRunner.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

#include <algorithm>

namespace Velmora {

static const Registered<BattleChampionAndTankInfo> registered;

static std::int64_t KnownGuildOf(std::int64_t playerId) {
    const Bridge::Root& data = *GameServices::Data();
    if (const auto guild = data.Guilds.FindGuildByGuildMember(playerId)) return guild->Id;
    const auto profile = data.PlayersInfo.GetPlayer(playerId);
    return profile ? profile->GuildId.Value : 0;
}

void BattleChampionAndTankInfo::OnEnable() {
    Listen<Bridge::PlayersInfo>([this] {
        for (const Title* title : {&_champion, &_tank})
            if (title->HolderId != 0) ShowGuild(*title);
    });
}

void BattleChampionAndTankInfo::SetupIfOwn(const std::shared_ptr<const Bridge::Battle>& battle) {
    const bool isOwn = battle && battle->Actions().IsMyBattle(GameServices::Data()->Player.GuildId.Value);
    Object().SetActive(isOwn);
    if (isOwn) Setup(battle);
}

void BattleChampionAndTankInfo::Setup(std::shared_ptr<const Bridge::Battle> battle) {
    const Bridge::Player& player = GameServices::Data()->Player;
    const auto* rules = battle ? battle->GetActions<Bridge::GuildBattleActions>() : nullptr;
    const BestScore champion = rules ? rules->GetBestChampionScore() : BestScore();
    const BestScore tank = rules ? rules->GetBestTankScore() : BestScore();
    const PlayerScore mine = rules ? rules->GetMyScore(player.Id.Value) : PlayerScore();
    const bool hasEnded = battle && battle->Actions().HasEnded(GameServices::GetCurrentTimestamp());

    _endedSwitch->SetState(hasEnded);
    _tankSwitch->SetState(!hasEnded || tank.PlayerId > 0);
    ShowScores(_champion, champion, mine.Champion, hasEnded);
    ShowScores(_tank, tank, mine.Shields, hasEnded);

    _refresh.Stop();
    _champion.HolderId = _tank.HolderId = 0;
    if (hasEnded) {
        _resultSwitch->SetState(SidesOf(battle.get(), player.GuildId.Value).IsWon() ? Outcome::Ours : Outcome::Theirs);
        ShowHolder(_champion, *battle, champion.PlayerId);
        ShowHolder(_tank, *battle, tank.PlayerId);
    } else {
        _resultSwitch->SetState(Outcome::Running);
        if (battle) RunUntilDisabled(_refresh, SetupAfterEnd(battle));
    }
}

void BattleChampionAndTankInfo::ShowScores(const Title& title, const BestScore& best, std::int64_t myScore,
                                           bool hasEnded) {
    const bool isToBeat = !hasEnded && best.PlayerId != GameServices::Data()->Player.Id.Value;
    const std::int64_t target = best.Score + (isToBeat ? 1 : 0);
    if (!hasEnded) title.ScoreSwitch->SetState(Outcome::Running);
    title.Score->SetText(target);
    title.MyScore->SetText(myScore);
    title.Progress->SetValue(static_cast<float>(myScore) / static_cast<float>(std::max<std::int64_t>(1, target)));
}

void BattleChampionAndTankInfo::ShowHolder(Title& title, const Bridge::Battle& battle, std::int64_t playerId) {
    title.HolderId = playerId;
    const auto fighter = battle.Actions().GetFighterAtRandomLine(playerId);
    title.Name->SetText(fighter ? fighter->Name() : "");
    title.Portrait->Setup(playerId, "");
    title.Picture->Setup(playerId);

    if (KnownGuildOf(playerId) == 0) GameServices::Game()->PlayerActions.GetMissingProfile(playerId);
    ShowGuild(title);
}

void BattleChampionAndTankInfo::ShowGuild(const Title& title) {
    const std::int64_t guildId = KnownGuildOf(title.HolderId);
    title.Banner->Setup(guildId);
    const bool isOurs = guildId != 0 && guildId == GameServices::Data()->Player.GuildId.Value;
    title.ScoreSwitch->SetState(isOurs ? Outcome::Ours : Outcome::Theirs);
}

Routine BattleChampionAndTankInfo::SetupAfterEnd(std::shared_ptr<const Bridge::Battle> battle) {
    co_await WaitForTimestamp(battle->Actions().GetEndTimestamp(), GameServices::GetCurrentTimestamp, 0);
    Setup(battle);
}

}  // namespace Velmora
