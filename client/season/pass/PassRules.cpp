/*
 * Works out which tiers the pass screens show, how full their bars are and what can be claimed,
 * from the model and the player's points. CurrentTiers and PointsOf supply the lists of points
 * that the fills and PreviewWindow take. LeadFill and SegmentFill cut one bar at the midpoints
 * between tiers, so that each piece starts where the one before it ends, and both leave the
 * arithmetic to FillBetween.
 */
#include "client/season/pass/PassRules.h"

#include "game/model/Root.h"

#include <algorithm>

namespace Velmora {

namespace {

// The sum is taken in 64 bits, as two large int values could overflow. A fraction is dropped: 25
// and 50 give 37.
int Halfway(std::int64_t from, std::int64_t to) { return static_cast<int>((from + to) / 2); }

}  // namespace

std::vector<PassTier> CurrentTiers(const Bridge::Root& data) { return data.StaticSeasonPass.Get(data.Season.No.Value); }

std::vector<int> PointsOf(const std::vector<PassTier>& tiers) {
    std::vector<int> points;
    for (const PassTier& tier : tiers) points.push_back(tier->Points.Value);
    return points;
}

bool LooksReached(const Bridge::PlayerSeasonPassData& pass, const Bridge::SeasonPassTier& tier) {
    return pass.Points.Present() && pass.HasReached(tier.Points.Value);
}

bool CanRewardBeClaimed(const Bridge::PlayerSeasonPassData& pass, const Bridge::SeasonPassTier& tier, bool premium) {
    return pass.Present() && !pass.IsTaken(tier.No.Value, premium) && pass.HasReached(tier.Points.Value);
}

float LeadFill(std::span<const int> tiers, int points) {
    return FillBetween(0, tiers.empty() ? 0 : tiers.front() / 2, points);
}

float SegmentFill(std::span<const int> tiers, int index, int points) {
    const int own = tiers[index];
    const int previous = index > 0 ? std::max(tiers[index - 1], 0) : 0;
    const int next = index + 1 < std::ssize(tiers) ? tiers[index + 1] : own;
    // With tiers at 100, 200 and 400, index 1 runs from 150 to 300, so 225 points fill half of it.
    const float fill = FillBetween(Halfway(previous, own), Halfway(own, next), points);
    return next == own ? fill / 2 : fill;  // the bar ends at the last tier, in the middle of its row
}

float FillBetween(int start, int end, int points) {
    // A length of at least 1 keeps equal ends from dividing by zero.
    const double length = std::max(1.0, static_cast<double>(end) - start);
    return static_cast<float>(std::clamp((static_cast<double>(points) - start) / length, 0.0, 1.0));
}

TierWindow PreviewWindow(std::span<const int> tiers, std::optional<int> points, int places) {
    const int count = static_cast<int>(tiers.size());
    const auto isAhead = [&](int needed) { return points && needed > *points; };
    const int next = static_cast<int>(std::ranges::find_if(tiers, isAhead) - tiers.begin());
    // With tiers at 100 to 500 in steps of 100 and three places, 250 points give next 2, end 3 and
    // first 0, and 350 points move the window on to indices 1 to 3. When all tiers are reached,
    // next equals the count, and the cap keeps the end inside the list.
    const int end = std::min(next == 0 ? places : next + 1, count);
    const int first = std::max(end - places, 0);
    return {first, end - first};
}

}  // namespace Velmora
