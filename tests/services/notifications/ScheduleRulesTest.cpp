/*
 * Checks how stored notifications are sorted into those that are kept, sent and disabled, and how
 * one stored entry is read from untidy JSON. Each row of the table gives PlanSchedule a list, the
 * fixed Now and the player's switches. Short then folds each resulting list into one string, so a
 * single comparison covers order, types and badge numbers.
 */
#include "services/notifications/ScheduleRules.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace Tessane {
namespace {

constexpr DateTime Now{std::chrono::seconds(1'700'000'000)};

// The time counts from Now, so a negative number of seconds gives an entry that is already
// overdue.
NotificationData In(int seconds, std::string type, bool badge = false) {
    return {.FireDate = Now + std::chrono::seconds(seconds), .IncreaseBadge = badge, .Type = std::move(type)};
}

std::string Short(const std::vector<NotificationData>& entries) {  // "a1 b1": types and badge numbers
    std::string text;
    for (const auto& one : entries) text += fmt::format("{}{}{}", text.empty() ? "" : " ", one.Type, one.BadgeNumber);
    return text;
}

TEST(ScheduleRulesTest, WhatIsKeptAndWhatThePhoneGets) {
    const NotificationSwitches usual{.EnabledByDefault = {"a", "b", "c"}};
    // In "badges" the entries come out by fire date with a running count: a raises it to 1, b
    // leaves it at 1, c raises it to 2. In "outdated" the entries at -5 s and 2 s are dropped
    // while the one at 3 s stays, and its badge is 1 because dropped entries do not count. In "by
    // type" a is sent in spite of its false flag, as the last list names it; x is sent for its
    // true flag, and y has neither.
    const struct {
        const char* Name;
        std::vector<NotificationData> Stored;
        NotificationSwitches Switches;
        const char *Kept, *Sent, *Disabled;
    } cases[] = {
        {"badges", {In(30, "c", true), In(10, "a", true), In(20, "b")}, usual, "a1 b1 c2", "a1 b1 c2", ""},
        {"outdated", {In(-5, "a", true), In(2, "b", true), In(3, "c", true)}, usual, "c1", "c1", ""},
        {"damaged", {In(10, ""), {.Type = "a"}, In(10, "b")}, usual, "b0", "b0", ""},
        {"not yet asked", {In(10, "a")}, {false, true, {}, {"a"}}, "a0", "", ""},
        {"switched off", {In(10, "a")}, {true, false, {}, {"a"}}, "a0", "", ""},
        {"by type",
         {In(10, "a"), In(20, "x"), In(30, "y")},
         {true, true, {{"a", false}, {"x", true}}, {"a"}},
         "a0 x0 y0",
         "a0 x0",
         "y0"},
    };
    for (const auto& c : cases) {
        const SchedulePlan plan = PlanSchedule(c.Stored, Now, c.Switches);
        EXPECT_EQ(Short(plan.Kept), c.Kept) << c.Name;
        EXPECT_EQ(Short(plan.Sent), c.Sent) << c.Name;
        EXPECT_EQ(Short(plan.Disabled), c.Disabled) << c.Name;
    }
}

TEST(ScheduleRulesTest, AStoredEntryIsReadLoosely) {
    // A number in quotes is read as a number and a number as text, an array in place of a flag
    // gives false, and the missing Message becomes empty. The time is turned into UTC: 15:05+01:00
    // is 14:05Z.
    const auto stored = Json::Deserialize<Json::Map>(
        R"({"BadgeNumber": "2", "FireDate": "2024-03-09T15:05+01:00", "IncreaseBadge": [], "Title": 7, "Type": "a"})");
    EXPECT_EQ(NotificationData::From(*stored).ToString(), R"({
  "BadgeNumber": 2,
  "FireDate": "2024-03-09T14:05:00Z",
  "IncreaseBadge": false,
  "Message": "",
  "Title": "7",
  "Type": "a"
})");
}

}  // namespace
}  // namespace Tessane
