// Which seven days of the login rewards the player sees, and which of them are claimed.
#pragma once
#include "game/model/rewards/DailyLoginRewards.h"

#include <optional>
#include <vector>

namespace Velmora {

namespace Bridge {
class Player;
}

constexpr int DAILY_BONUSES_LENGTH = 7;

struct DailyRewardSlot {
    enum class SlotState { Claimed, ToClaimToday, Future };

    const Bridge::DailyLoginReward* Reward = nullptr;  // holds until the list changes
    SlotState State = SlotState::Future;
    int DayNo = 0;  // within its week, from 1
};

struct DailyWeek {
    std::vector<DailyRewardSlot> Slots;
    std::optional<int> NextDay;  // the index of the day after the last claimed one
};

bool HasDailyRewardToClaim(const Bridge::Player& player);
int GetStartIndex(int lastBonusNo, int allBonusesCount);

// None without a list. A list that does not reach to the player's week gives none either, and a line in the log.
std::optional<DailyWeek> WeekOf(const Bridge::DailyLoginRewards& rewards, const Bridge::Player& player);

}  // namespace Velmora
