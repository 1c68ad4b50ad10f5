// The rules of the season pass's screens. `tiers` are the points that each tier needs, and a fill is from 0 to 1.
#pragma once
#include "engine/base/Namespaces.h"

#include <memory>
#include <optional>
#include <span>
#include <vector>

namespace Velmora {

namespace Bridge {
class PlayerSeasonPassData;
class Root;
class SeasonPassTier;
}  // namespace Bridge

using PassTier = std::shared_ptr<const Bridge::SeasonPassTier>;

std::vector<PassTier> CurrentTiers(const Bridge::Root& data);
std::vector<int> PointsOf(const std::vector<PassTier>& tiers);

// False while the player's points are not known. A claim is possible even then.
bool LooksReached(const Bridge::PlayerSeasonPassData& pass, const Bridge::SeasonPassTier& tier);
// Does not ask whether the player has the premium pass.
bool CanRewardBeClaimed(const Bridge::PlayerSeasonPassData& pass, const Bridge::SeasonPassTier& tier, bool premium);

// The pass screen's bar: a lead, then for each tier a segment from halfway before it to halfway behind it.
float LeadFill(std::span<const int> tiers, int points);
float SegmentFill(std::span<const int> tiers, int index, int points);
float FillBetween(int start, int end, int points);

// The tiers that a preview shows in its places: the last one is the next to reach, or it shows the first ones.
struct TierWindow {
    int First = 0, Count = 0;
    bool operator==(const TierWindow&) const = default;
};
TierWindow PreviewWindow(std::span<const int> tiers, std::optional<int> points, int places);

}  // namespace Velmora
