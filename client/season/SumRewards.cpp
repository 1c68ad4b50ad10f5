/*
 * Adds up rewards by kind. The outer loop follows the requested order and the inner one gathers
 * the items of that kind, so the result is ordered by kind and not by input.
 */
#include "client/season/SumRewards.h"

namespace Velmora {

namespace {

std::optional<RewardKind> KindOf(const ItemConfig& item) {
    if (item.As<XpItemConfig>()) return RewardKind::Xp;
    if (item.As<XpPercentItemConfig>()) return RewardKind::XpPercent;
    if (item.As<GemItemConfig>()) return RewardKind::Gems;
    if (item.As<EnergyItemConfig>()) return RewardKind::Energy;
    if (item.As<AttackPointsItemConfig>()) return RewardKind::AttackPoints;
    if (item.As<SkinItemConfig>()) return RewardKind::Skins;
    return std::nullopt;
}

}  // namespace

ItemConfigs SumRewards(const ItemConfigs& items, std::initializer_list<RewardKind> order) {
    ItemConfigs sums;
    for (const RewardKind kind : order) {
        const std::size_t place = sums.size();
        for (const auto& item : items) {
            // An item of no listed kind has no value here, which equals no requested kind, so it
            // drops out.
            if (!item || KindOf(*item) != kind) continue;
            // While the size still equals place, this kind has no entry yet and its first item
            // starts the sum.
            if (kind == RewardKind::Skins || sums.size() == place) {
                sums.push_back(item);
                continue;
            }
            // Both marks are read before the sum replaces the entry. 5 gems taken and 10 not taken
            // give 15 that are not taken.
            const bool isTaken = sums[place]->IsTaken && item->IsTaken;
            sums[place] = sums[place]->Add(item.get());
            sums[place]->IsTaken = isTaken;
        }
    }
    return sums;
}

}  // namespace Velmora
