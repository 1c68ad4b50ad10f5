#include "client/battle/results/BattleSummaryChampionAndTankInfo.h"

#include "client/guild/widgets/GuildBanner.h"
#include "client/hero/figure/HeroRenderer.h"
#include "client/hero/portrait/HeroAvatar.h"
#include "client/shell/GameServices.h"
#include "client/shell/players/UserAvatar.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<BattleSummaryChampionAndTankInfo> registered;

void BattleSummaryChampionAndTankInfo::Setup(const Bridge::Gift& gift, const BattleSides& sides) {
    _champion.ShowPlayer(gift.ChampionId.Value);
    _champion.ShowSide(gift.ChampionGuildId.Value, sides);
    _champion.Score->SetText(gift.ChampionScore.Value);
    _champion.MyScore->SetText(gift.OwnChampionScore.Value);

    _tankSwitch->SetState(gift.TankId.Value > 0);
    _tank.ShowPlayer(gift.TankId.Value);
    _tank.ShowSide(gift.TankGuildId.Value, sides);
    _tank.Score->SetText(gift.TankScore.Value);
    _tank.MyScore->SetText(gift.OwnTankScore.Value);
}

void BattleSummaryChampionAndTankInfo::Card::ShowPlayer(std::int64_t playerId) const {
    static const Bridge::PlayerInfo nobody{};
    const auto known = GameServices::Data()->PlayersInfo.GetPlayer(playerId);
    const Bridge::PlayerInfo& profile = known ? *known : nobody;

    Picture->Setup(playerId);
    Banner->Setup(profile.GuildId.Value);
    Name->SetText(known ? profile.Name() : "");
    if (Figure)
        Figure->Setup(profile.Skin.Present() ? std::optional(profile.Skin.Value) : std::nullopt, profile.Mount,
                      profile.Id);
    else if (Portrait)
        Portrait->Setup(profile.Id, "");
}

// After a draw the second guild's players are the happy ones.
void BattleSummaryChampionAndTankInfo::Card::ShowSide(std::int64_t guildId, const BattleSides& sides) const {
    const bool isOfFirstGuild = guildId == sides.Guild1;
    SideSwitch->SetState(isOfFirstGuild);
    if (Figure) Figure->SetupEmotion(isOfFirstGuild == sides.IsWon() ? AvatarEmotion::Happy : AvatarEmotion::Normal);
}

}  // namespace Velmora
