#include "client/battle/line/AttackBonus.h"

#include "client/shell/GameServices.h"
#include "client/shell/players/HeroLooks.h"
#include "client/shell/widgets/AssetImageLoader.h"
#include "game/model/Root.h"

#include <cmath>

namespace Velmora {

float SkirmishBonus(const Bridge::Battle* battle, int lineIndex) {
    const auto& factor = GameServices::Data()->Setup.SkirmishBon;
    const bool isSkirmish =
        battle && battle->Actions().IsSkirmishModeActive(lineIndex, GameServices::GetCurrentTimestamp());
    // To a tenth of a per cent: 1.2 would come out as 20.000008.
    return isSkirmish && factor.Present() ? std::round(factor.Value * 1000 - 1000) / 10 : 0;
}

float ShowMountBonus(MultiSwitch& hasBonus, AssetImageLoader& icon) {
    const Bridge::Root& data = *GameServices::Data();
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    const auto looks = GameServices::GetService<HeroLooks>();
    float bonus = 0;
    if (const auto mount = looks->GetMount(data.Player.Id.Value, now); mount.Id.Value != 0 && mount.IsActive(now)) {
        const auto item = data.StaticSkins.Get(mount.Id.Value);
        if (item) bonus = item->AttackBonus.Value;
        icon.Setup(item ? item->GetIconAsset(looks->GetSkin(data.Player.Id.Value).GetGender()) : 0);
    }
    hasBonus.SetState(bonus > 0);
    return bonus;
}

}  // namespace Velmora
