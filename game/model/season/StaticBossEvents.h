#pragma once
#include "framework/net/mirror/Tree.h"
#include "game/model/season/SeasonRanking.h"

namespace Velmora::Bridge {

class StaticBossEvent : public Entity {
public:
    static std::int64_t KeyOf(const JsonView& json);

    Primitive<std::string> Type;  // "ChestRush" pays the root's ChestRushRewards, any other its GoldRushRewards
    Plain<int> Duration;
    Primitive<std::int64_t> Id;
    Primitive<int> GoldMultiplier, GoldCritMultiplier;
    Primitive<std::string> NameTag;
    Primitive<std::uint64_t> SkirmishReminderPopupBackgroundAssetId, PopupBackgroundAssetId, LocationAssetId;
    Primitive<std::uint64_t> HomeIconAssetId, HomeBannerAssetId, BossAssetId, CritBackgroundAssetId,
        RankingBannerAssetId;

protected:
    void List(Members& members) override;
};

class StaticBossEvents : public Map<std::int64_t, StaticBossEvent> {
public:
    std::shared_ptr<const StaticBossEvent> Get(std::int64_t id) const { return Find(id); }
};

class BossEventReward : public PlaceReward {};

class BossEventRewards : public Array<BossEventReward> {
public:
    std::shared_ptr<const BossEventReward> Get(int no) const;
};

// The root's two tables. They have classes of their own, so that listeners can tell them apart.
class GoldRushRewards : public BossEventRewards {};
class ChestRushRewards : public BossEventRewards {};

class BossEventStreak : public Entity {
public:
    Primitive<float> Multiplier;
    Primitive<std::int64_t> ExpiredTimestamp;  // without one it never ends

protected:
    void List(Members& members) override;
};

class BossEventStreaks : public Map<std::int64_t, BossEventStreak> {
public:
    // Null once the streak has ended.
    std::shared_ptr<const BossEventStreak> GetBossEventStreak(std::int64_t battleId, std::int64_t now) const;
};

}  // namespace Velmora::Bridge
