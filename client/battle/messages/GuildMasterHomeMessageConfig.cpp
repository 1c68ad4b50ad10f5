#include "client/battle/messages/GuildMasterHomeMessageConfig.h"

#include <tuple>

namespace Velmora {

bool GuildMasterHomeMessageConfig::IsSame(const HomeMessageConfig* other) const {
    const auto look = [](const GuildMasterHomeMessageConfig& c) {
        return std::tie(c.Msg, c.Tag, c.EndTimestamp, c.AnimateText, c.ShowSmell, c.ShowBackpack, c.ShowGuildMaster,
                        c.ShowOurHero, c.ShowDialogueButton, c.ShowSeasonPassBanner, c.ShowHomeIcons, c.ShowClaimButton,
                        c.ShowTapToContinue, c.RewardAmount, c.RewardType, c.SkinId, c.BlockHomePopups);
    };
    const auto* speech = dynamic_cast<const GuildMasterHomeMessageConfig*>(other);
    return speech && HomeMessageConfig::IsSame(other) && look(*speech) == look(*this);
}

}  // namespace Velmora
