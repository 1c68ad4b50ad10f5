/*
 * Claims gifts and season pass tiers as the player and reads the owner's score in battle 101 out
 * of the answers, where a refusal carries "ysmg" instead, so that a second claim of the same thing
 * is seen to bring nothing.
 */
#include "tests/framework/localserver/WorldTest.h"

namespace Server {
namespace {

struct AttackPointsTest : WorldTest {};

TEST_F(AttackPointsTest, AGiftAndEachTrackOfTheSeasonPassRaiseTheOwnScoreOnce) {
    const auto scoreIn = [](const Document& answer) {
        return answer.contains("ysmg") ? -1 : At(answer, "/battle_log/101/fighters/9/0/sc");
    };
    const auto claim = [this](int normal, int premium) {
        return Ask("logged/player/collectseasonpass", {{"no_normal", normal}, {"no_premium", premium}});
    };
    Wait(360);
    EXPECT_EQ(scoreIn(Ask("logged/player/collectgift", {{"gift_id", 3}})), 150);
    EXPECT_EQ(scoreIn(Ask("logged/player/collectgift", {{"gift_id", 3}})), -1);

    EXPECT_EQ(scoreIn(claim(2, 0)), -1);
    const Document withoutPass = claim(0, 1);
    EXPECT_EQ(scoreIn(withoutPass), -1);
    EXPECT_EQ(At(withoutPass, "/player/spass/tkn_p"), 0);
    EXPECT_EQ(scoreIn(claim(1, 0)), 350);
    EXPECT_EQ(scoreIn(claim(1, 0)), -1);
    // The same premium claim was refused above; with "ex" 60 seconds ahead it passes and lifts the
    // score from 350 to 1350.
    DocumentAt(Me.Wire, "spass")["ex"] = Now + 60;
    EXPECT_EQ(scoreIn(claim(0, 1)), 1350);
}

TEST_F(AttackPointsTest, AGiftThatFindsNoBattleComesBack) {
    Wait(360);
    Me.Wire["guild"] = 0;
    const Document refusal = Ask("logged/player/collectgift", {{"gift_id", 3}});
    EXPECT_TRUE(refusal.contains("ysmg"));
    EXPECT_EQ(At(refusal, "/gifts/3/cnt"), 150);
}

}  // namespace
}  // namespace Server
