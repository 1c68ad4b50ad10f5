#include "game/model/season/StaticBossEvents.h"

namespace Velmora::Bridge {

void StaticBossEvent::List(Members& members) {
    members("m", Type)("d", Duration)("id", Id)("gm", GoldMultiplier)("gcm", GoldCritMultiplier)("nt", NameTag);
    members("i", SkirmishReminderPopupBackgroundAssetId)("p", PopupBackgroundAssetId)("l", LocationAssetId);
    members("i2", HomeIconAssetId)("i3", HomeBannerAssetId)("i4", BossAssetId);
    members("i5", CritBackgroundAssetId)("i6", RankingBannerAssetId);
}

std::int64_t StaticBossEvent::KeyOf(const JsonView& json) { return json["id"].As<std::int64_t>(); }

std::shared_ptr<const BossEventReward> BossEventRewards::Get(int no) const {
    return FindIf([&](const PlaceReward& reward) { return reward.No.Value == no; });
}

void BossEventStreak::List(Members& members) { members("multiplier", Multiplier)("expts", ExpiredTimestamp); }

std::shared_ptr<const BossEventStreak> BossEventStreaks::GetBossEventStreak(std::int64_t battleId,
                                                                            std::int64_t now) const {
    const auto streak = Find(battleId);
    const bool isOver = streak && streak->ExpiredTimestamp.Present() && now >= streak->ExpiredTimestamp.Value;
    return isOver ? nullptr : streak;
}

}  // namespace Velmora::Bridge
