/*
 * Picks the seven days around the player's last claimed one and gives each a state. WeekOf checks
 * the list before it reads from it, so the caller gets a full week or nothing. The player's flag
 * for today's reward then decides whether the next day can be claimed now or is still to come.
 */
#include "client/shop/daily/DailyWeek.h"

#include "client/shell/GameServices.h"
#include "game/model/player/Player.h"

#include <fmt/format.h>

namespace Velmora {

bool HasDailyRewardToClaim(const Bridge::Player& player) {
    // An absent flag means nothing to claim, not an unclaimed reward.
    return player.DailyRewardTaken.Present() && !player.DailyRewardTaken.Value;
}

int GetStartIndex(int lastBonusNo, int allBonusesCount) {
    // Whole division goes back to the start of a week: with 28 days and 9 claimed, 9 / 7 * 7 = 7.
    // With all 28 claimed it begins again at 0.
    return lastBonusNo < allBonusesCount ? lastBonusNo / DAILY_BONUSES_LENGTH * DAILY_BONUSES_LENGTH : 0;
}

std::optional<DailyWeek> WeekOf(const Bridge::DailyLoginRewards& rewards, const Bridge::Player& player) {
    if (!rewards.Present()) return {};
    const int count = static_cast<int>(rewards.Size());
    int last = player.LastClaimedDailyRewardDay.Value;
    const int start = GetStartIndex(last, count);
    if (count == 0) {
        Services::Log().Warning("No daily bonuses defined, closing panel");
        return {};
    }
    // The whole week must fit: with 10 days and 8 claimed, 7 + 7 = 14 is over 10, and the loop
    // below would read past the end.
    if (start + DAILY_BONUSES_LENGTH > count) {
        Services::Log().Error(
            fmt::format("Wrong daily bonus settings, requesting at index: {}, but only {} present", start, count));
        return {};
    }
    if (last > count) {
        Services::Log().Error(fmt::format("Wrong lastBonusNo: {}, but only {} present", last, count));
        return {};
    }
    // After the full list the count begins anew: 28 of 28 becomes 0, so day 1 is next and no day
    // shows as claimed.
    if (last == count) last = 0;

    using enum DailyRewardSlot::SlotState;
    DailyWeek week;
    for (int index = 0; index < DAILY_BONUSES_LENGTH; ++index) {
        const Bridge::DailyLoginReward& reward = rewards[start + index];
        // Goes by the reward's own day number, not its place. With 9 claimed, days 8 and 9 are
        // claimed and day 10 is next; in a list numbered from 1 that is index 2 of the week.
        const bool isNext = reward.Day.Value == last + 1;
        const auto state = reward.Day.Value <= last                  ? Claimed
                           : isNext && HasDailyRewardToClaim(player) ? ToClaimToday
                                                                     : Future;
        week.Slots.push_back({&reward, state, index + 1});
        if (isNext) week.NextDay = index;
    }
    return week;
}

}  // namespace Velmora
