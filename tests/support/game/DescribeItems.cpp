/*
 * Writes a list of rewards as one line of text, in the order of the list; an empty list gives an
 * empty string.
 */
#include "tests/support/game/DescribeItems.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

std::string Describe(const ItemConfig& item) {
    // The first cast that succeeds decides the text, so a type derived from another one in this
    // chain must be tested before it.
    if (const auto* skin = item.As<SkinItemConfig>()) return fmt::format("skin {} x{}", skin->Id(), skin->Amount);
    if (const auto* gems = item.As<GemItemConfig>()) return fmt::format("gems {}", gems->Amount);
    if (const auto* energy = item.As<EnergyItemConfig>()) return fmt::format("energy {}", energy->Amount);
    if (const auto* xp = item.As<XpItemConfig>()) return fmt::format("xp {}", xp->Amount);
    if (const auto* share = item.As<XpPercentItemConfig>()) return fmt::format("xp {}%", share->Percent);
    if (const auto* attack = item.As<AttackPointsItemConfig>()) return fmt::format("attack {}", attack->Amount);
    if (const auto* season = item.As<SeasonPointsItemConfig>()) return fmt::format("season {}", season->Amount);
    return "unknown";
}

}  // namespace

std::string DescribeItems(const ItemConfigs& items) {
    std::string text;
    for (const auto& item : items) {
        if (!text.empty()) text += ", ";
        // Both marks can follow one item, always in this order: "gems 5 (duplicate) (taken)".
        text += Describe(*item) + (item->Duplicate ? " (duplicate)" : "") + (item->IsTaken ? " (taken)" : "");
    }
    return text;
}

}  // namespace Velmora
