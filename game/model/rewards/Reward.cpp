// The reward record, and the lists that are made of it.
#include "game/model/rewards/Reward.h"

#include "framework/core/Services.h"
#include "framework/ui/ITutorialState.h"
#include "game/model/player/Player.h"
#include "game/model/rewards/ChestResult.h"
#include "game/model/rewards/DailyLoginRewards.h"
#include "game/model/rewards/FacebookFriendsRewards.h"
#include "game/model/rewards/LevelUpRewards.h"

#include <algorithm>
#include <cmath>

namespace Velmora::Bridge {

namespace {

void AppendSkin(ItemConfigs& items, std::uint64_t id, std::int64_t amount = 1) {
    if (id != 0) items.push_back(std::make_shared<SkinItemConfig>(id, amount));
}

bool IsTaken(int rewardNo, std::uint64_t takenBits) {
    return rewardNo >= 1 && rewardNo <= 64 && (takenBits >> (rewardNo - 1) & 1) != 0;
}

float LevelSpan(const Player& player) {
    const auto& start = player.XpForCurrentLevel;
    const auto& end = player.XpForNextLevel;
    if (!start.Present() || !end.Present() || end.Value < start.Value) return 0;
    return static_cast<float>(static_cast<std::uint64_t>(end.Value) - static_cast<std::uint64_t>(start.Value));
}

// A number that is negative or beyond 64 bits must not be cast, so it counts as 0.
std::uint64_t WholeXp(double xp) { return Converter::FromNumber<std::uint64_t>(std::trunc(xp)).value_or(0); }

}  // namespace

void Reward::List(Members& members) {
    members("skin", SkinId)("gems", Gems)("en", Energy)("xp", Xp)("score", AttackPoints)("xp_pct", XpPercent);
    members("skins", Skins)("skins_amount", SkinsAmount)("spass_pts", SeasonPassPoints);
}

ItemConfigs Reward::Get() const {
    ItemConfigs items;
    AppendSkin(items, SkinId.Value);
    for (std::size_t i = 0; i < Skins.Size(); ++i)
        AppendSkin(items, Skins[i], i < SkinsAmount.Size() ? std::max<std::int64_t>(SkinsAmount[i], 1) : 1);
    AttackPointsItemConfig::AppendUnlessZero(items, AttackPoints.Value);
    GemItemConfig::AppendUnlessZero(items, Gems.Value);
    EnergyItemConfig::AppendUnlessZero(items, Energy.Value);
    XpItemConfig::AppendUnlessZero(items, Xp.Value);
    if (XpPercent.Value > 0) items.push_back(std::make_shared<XpPercentItemConfig>(XpPercent.Value));
    SeasonPointsItemConfig::AppendUnlessZero(items, SeasonPassPoints.Value);

    for (const auto& item : items) item->Duplicate = IsDuplicate();
    if (items.empty()) Services::Log("GAME").Info("missing reward");
    return items;
}

std::uint64_t Reward::GetExactXpFromXpPercent(const Player& player) const {
    return WholeXp(static_cast<double>(LevelSpan(player) * XpPercent.Value) / 100);
}

std::uint64_t XpFromPercent(float percent, const Player& player) { return WholeXp(percent / 100 * LevelSpan(player)); }

void ChestReward::List(Members& members) { Reward::List(members("dupen", EnergyFromDuplicate)); }

ItemConfigs ChestResult::Claim() {
    ItemConfigs items;
    if (std::exchange(Claimed, true)) return items;
    for (const ChestReward& reward : *this)
        for (auto& item : reward.Get()) items.push_back(std::move(item));
    return items;
}

std::uint64_t ChestResult::GetEnergyFromDuplicates() const {
    std::uint64_t energy = 0;
    for (const ChestReward& reward : *this) energy += reward.EnergyFromDuplicate.Value;
    return energy;
}

void FacebookReward::List(Members& members) { Reward::List(members("skin1", SkinId1)("skin2", SkinId2)); }

ItemConfigs FacebookReward::Get() const {
    ItemConfigs items = Reward::Get();
    AppendSkin(items, SkinId1.Value);
    AppendSkin(items, SkinId2.Value);
    return items;
}

void FacebookFriendsReward::List(Members& members) {
    members("No", No)("required_friends_count", RequiredFriendsCount)("reward", Reward)("no", RewardNo);
    members("for_fb_conn", IsForFbConnect);
}

std::shared_ptr<const FacebookReward> FacebookFriendsRewards::GetRewardForFacebookConnect() const {
    const auto entry = FindIf([](const FacebookFriendsReward& entry) { return entry.IsForFbConnect.Value > 0; });
    if (!entry || !entry->Reward.Present()) return nullptr;
    return {entry, &entry->Reward};
}

std::shared_ptr<const FacebookFriendsReward> FacebookFriendsRewards::GetNextReward(
    std::uint64_t rewardsTakenBits) const {
    const FacebookFriendsReward* next = nullptr;
    for (const FacebookFriendsReward& entry : *this) {
        if (entry.IsForFbConnect.Value != 0 || IsTaken(entry.RewardNo.Value, rewardsTakenBits)) continue;
        if (!next || entry.RewardNo.Value < next->RewardNo.Value) next = &entry;
    }
    return next ? Share(*next) : nullptr;
}

void DailyLoginReward::List(Members& members) { members("No", No).Or("no")("day", Day)("reward", Reward); }

void LevelUpRewards::List(Members& members) { members("en", Energy)("gems", Gems)("attack", Attack)("crit", Crit); }

void LevelUpRewards::Clear() {
    if (!IsAnyTutorialActive()) Entity::Clear();
}

}  // namespace Velmora::Bridge
