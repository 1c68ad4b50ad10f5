#include "client/guild/members/GuildTrophy.h"

#include "client/guild/members/HistoryRules.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/core/utils/RomanNumerals.h"

namespace Velmora {

static const Registered<GuildTrophy> registered;

void GuildTrophy::Setup(const Bridge::GuildHistoryTrophy& trophy) {
    _seasonNumber->SetText(trophy.SeasonNo.Value);
    _division->SetText(RomanNumerals::ToRoman(std::max(trophy.DivisionNo.Value, 0)));
    if (const std::uint64_t assetId = TrophyAssetIdOf(*GameServices::Data(), trophy); assetId != 0)
        _image->LoadAssetAsync(assetId);
    else
        _image->Clear();
}

}  // namespace Velmora
