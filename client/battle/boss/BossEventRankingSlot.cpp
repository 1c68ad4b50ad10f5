#include "client/battle/boss/BossEventRankingSlot.h"

#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "game/model/Root.h"

namespace Velmora {

namespace {

using GameServices::Data;

constexpr int LastMedal = 3, RewardedLook = 4;

const Registered<BossEventRankingSlot> registered;

ItemConfigs RewardsOf(const Bridge::StaticBossEvent& event, int place) {
    const auto entry =
        event.Type.Value == "ChestRush" ? Data()->ChestRushRewards.Get(place) : Data()->GoldRushRewards.Get(place);
    return entry ? entry->Reward.Get() : ItemConfigs();
}

}  // namespace

void BossEventRankingSlot::Setup(const Bridge::StaticBossEvent& event, int place, const Bridge::FighterLog& fighter,
                                 Callback<int> onRewardsShown) {
    _fighterId = fighter.Id.Value;

    _myHeroSwitch->SetState(_fighterId == Data()->Player.Id.Value);
    _avatar->Setup(_fighterId, {.Level = true, .Online = true, .CountryFlag = true});
    _name->SetText(fighter.Name());
    _place->SetText(std::to_string(place));
    _score->SetText(fighter.Score.Value);
    ShowGuild();

    const ItemConfigs items = RewardsOf(event, place);
    _rewards->Setup(place, items, std::move(onRewardsShown));
    const bool isRewarded = place <= _lastRewardedPlace && !items.empty();
    _placeSwitch->SetState(place <= LastMedal ? place : isRewarded ? RewardedLook : 0);
}

void BossEventRankingSlot::OnEnable() {
    Listen<Bridge::PlayersInfo>([this] { ShowGuild(); });
    Listen<Bridge::Guilds>([this] { ShowGuild(); });
}

void BossEventRankingSlot::ShowGuild() {
    const auto profile = Data()->PlayersInfo.GetPlayer(_fighterId);
    if (const auto look = BannerOf(KnownGuild(profile ? profile->GuildId.Value : 0)))
        _guildBanner->Setup(*look);
    else
        _guildBanner->Setup(0);  // the row may have shown another fighter
}

void BossEventRankingSlot::DisableRewardsTooltip(int slotNo) { _rewards->CloseUnless(slotNo); }

}  // namespace Velmora
