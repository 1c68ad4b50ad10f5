#include "tests/framework/localserver/WorldTest.h"

namespace Server {
namespace {

using RewardSubjectsTest = WorldTest;

TEST_F(RewardSubjectsTest, EachDayPaysOnceAndTheListBeginsAnew) {
    EXPECT_EQ(Ask("logged/player/init").at("player").at("dailyreward_tkn"), false);
    for (int day = 0; day < 15; ++day) {
        EXPECT_EQ(At(Ask("logged/player/collectdailyreward"), "/player/last_claimed_rew_day"), day % 14 + 1);
        Now = (Now / Day + 1) * Day - 1;
        EXPECT_TRUE(Ask("logged/player/collectdailyreward").contains("ysmg"));
        ++Now;
    }
}

TEST_F(RewardSubjectsTest, AChestIsPaidForBeforeItGivesAnything) {
    Ask("logged/player/init");
    const auto open = [&](int chest, int times, int forKey) {
        return Ask("logged/player/openchest", {{"chest_id", chest}, {"ntimes", times}, {"for_key", forKey}});
    };
    for (const Document& answer : {open(1, 10, 0), open(1, 10, 1), open(2, 1, 0), open(1, 0, 1), open(3, 1, 0)})
        EXPECT_TRUE(answer.contains("ysmg") && !answer.contains("chest_result") && !answer.contains("player_skins"));
    const Document opened = open(1, 1, 1);
    EXPECT_EQ(At(opened, "/player_skins/153/c"), 8);

    // The answer may have been lost with the connection. Another question says that it was not.
    for (const char* comeBack : {"logged/player/backgroundrestore", "logged/player/init"})
        EXPECT_EQ(Ask(comeBack).at("chest_result"), opened.at("chest_result")) << comeBack;
    Ask("logged/player/void");
    EXPECT_FALSE(Ask("logged/player/backgroundrestore").contains("chest_result"));

    Ask("logged/player/collectgift", {{"gift_id", 900002}});
    EXPECT_EQ(At(open(2, 1, 0), "/player_skins/154/c"), 0);
}

TEST_F(RewardSubjectsTest, OnlyTheFirstRatingIsPaidFor) {
    const auto rate = [&](int stars) { return Ask("logged/player/addrate", {{"stars", stars}}); };
    const std::int64_t energy = At(Ask("logged/player/init"), "/player/en");
    EXPECT_FALSE(rate(-1).contains("player")) << "they have declined";
    EXPECT_EQ(At(rate(4), "/player/en"), energy + 30);
    EXPECT_FALSE(rate(5).contains("player"));
    EXPECT_EQ(Ask("logged/player/init").at("player").at("rate_tkn"), true);
}

}  // namespace
}  // namespace Server
