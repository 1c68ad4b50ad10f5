#include "client/battle/GuildPair.h"

#include "client/guild/widgets/GuildBanner.h"
#include "client/guild/widgets/GuildCountryFlag.h"
#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"

#include <algorithm>

namespace Velmora {

static const Registered<GuildPair> registered;

BattleSides SidesOf(const Bridge::Battle* battle, std::int64_t myGuildId) {
    if (!battle) return {};
    const auto* guildRules = battle->GetActions<Bridge::GuildBattleActions>();
    const BattleResult result = guildRules ? guildRules->GetResult(myGuildId) : BattleResult();
    return {battle->Actions().GetGuild1(myGuildId, true), battle->Actions().GetGuild2(myGuildId, true), result.Team1,
            result.Team2};
}

BattleSides SidesOf(const Bridge::Gift* result, std::int64_t myGuildId) {
    if (!result) return {};
    return {result->GetGuild1(myGuildId), result->GetGuild2(myGuildId), result->GetScore1(myGuildId),
            result->GetScore2(myGuildId)};
}

std::shared_ptr<const Bridge::Gift> WaitingResultOf(const Bridge::Battle& battle) {
    using Group = Bridge::Gift::Group;
    const Bridge::Root& data = *GameServices::Data();
    const Group group = battle.Type() == BattleType::Tournament ? Group::BattleTournament : Group::Battle;
    const auto fought = std::minmax({battle.Guild1Id.Value, battle.Guild2Id.Value});
    for (const auto& gift : data.Gifts.GetBattleGifts())
        if (gift->Layout.Value == group && std::minmax({gift->GuildId1.Value, gift->GuildId2.Value}) == fought)
            return gift;
    return nullptr;
}

void GuildPair::Setup(const BattleSides& sides) {
    _first.Show(sides.Guild1, sides.Score1);
    _second.Show(sides.Guild2, sides.Score2);
}

void GuildPair::ClearScores() {
    _first.Score->SetText("");
    _second.Score->SetText("");
}

void GuildPair::Side::Show(std::int64_t guildId, std::int64_t score) const {
    const auto guild = KnownGuild(guildId);
    Name->SetText(guild ? guild->Name.Value : "");
    Score->SetText(score);
    Banner->Setup(guildId);
    Flag->Setup(guild);
}

}  // namespace Velmora
