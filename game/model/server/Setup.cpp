#include "game/model/server/Setup.h"

namespace Velmora::Bridge {

void Setup::List(Members& members) {
    members("guildcostgems", GuildCreateCostGems)("guildmembers", GuildMembersCount)("linepoints", LinePoints);
    members("skirmishbon", SkirmishBon)("assets_url", AssetsUrl)("max_en", EnergyLimit);
    members("rate_en", EnergyRenewIntervalSeconds)("rate_en_pass", EnergyRenewIntervalPassSeconds);
    members("avatar_url", AvatarUrl)("messages_assets_url", MessagesAssetsUrl)("skir_en", SkirmishEnergy);
    members("div_prom", DivisionPromotionSetup)("ratepopup_en", RatePopupEnergy)("chat_max_len", ChatMaxLen);
}

int Setup::GetLinePoints(int lineIndex) const {
    if (lineIndex < 0) return 1;
    if (!LinePoints.Present()) return 0;
    return std::cmp_less(lineIndex, LinePoints.Size()) ? LinePoints[lineIndex] : 1;
}

}  // namespace Velmora::Bridge
