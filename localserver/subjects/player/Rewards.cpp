#include "localserver/subjects/player/Rewards.h"

#include "localserver/subjects/hero/Items.h"
#include "localserver/subjects/season/SeasonPass.h"

namespace Server {

static constexpr std::int64_t EnergyPerQuality = 10;

std::int64_t XpOf(const Player& player, const Document& reward) {
    const double percent = reward.contains("xp_pct") ? reward.at("xp_pct").to_number<double>() : 0;
    const auto levelSpan = static_cast<double>(NumberIn(player.Wire, "xp1") - NumberIn(player.Wire, "xp0"));
    return NumberIn(reward, "xp") + static_cast<std::int64_t>(levelSpan * percent / 100);
}

std::int64_t GrantReward(const World& world, Player& player, const Document& reward, Document& answer) {
    std::int64_t energyInstead = 0;
    const auto give = [&](ItemId id, std::int64_t count) {
        const Document& item = ItemOf(world, id);
        const std::int64_t type = NumberIn(item, "t");
        const bool isUsedUp = type == MountItem || type == KeyItem || type == EventKeyItem;
        if (isUsedUp || CopiesOf(player, id) == 0)
            AddCopies(player, id, count, answer);
        else
            energyInstead += EnergyPerQuality * NumberIn(item, "q");
    };
    for (const char* key : {"skin", "skin1", "skin2"})
        if (const ItemId item = NumberIn(reward, key)) give(item, 1);
    const auto &items = ListIn(reward, "skins"), &amounts = ListIn(reward, "skins_amount");
    for (std::size_t i = 0; i < items.size(); ++i)
        give(items[i].as_int64(), i < amounts.size() ? amounts[i].as_int64() : 1);

    for (const char* key : {"en", "gems"}) NumberAt(player.Wire, key) += NumberIn(reward, key);
    NumberAt(player.Wire, "en") += energyInstead;
    AddXp(player, XpOf(player, reward), answer);
    Add(DocumentAt(answer, "player"), DescribeValues(player));
    if (const std::int64_t points = NumberIn(reward, "spass_pts")) AddSeasonPoints(player, points, answer);
    return energyInstead;
}

}  // namespace Server
