/*
 * Plays the scripted tutorial battles roll by roll and checks what each roll shows and what it
 * pays. The fixture only adds a shorthand for the tutorial task to the world fixture, so a test
 * reads its results from the answers and from the wire document of the one player. Energy, xp and
 * level carry over between the steps of a test, which is why the order of the calls matters.
 */
#include "tests/framework/localserver/WorldTest.h"

namespace Server {
namespace {

struct TrainingRollsTest : WorldTest {
    Document Step(int training, int step) {
        return Ask("logged/battle/tutorial", {{"tutorial_no", training}, {"step_no", step}, {"multiplier", 1}});
    }
};

TEST_F(TrainingRollsTest, TheScriptsBringWhatTheTutorialExplains) {
    const struct {
        int Training;
        std::vector<int> Symbols;   // 0: any
        std::int64_t Points, Gems;  // of the level-up, and the second's of its goal too
    } scripts[] = {{1, {1, 0, 0, 0, 0, 2, 0, 0, 0, 2}, 2000, 5}, {2, {7, 0, 0, 0, 0, 0, 6, 2, 0}, 840, 7}};
    // Both scripts run on the same player: the first level-up leads from level 1 to 2, the second
    // to 3, which the last check of the test relies on.
    for (const auto& script : scripts) {
        // However near the next level is, it comes with the ninth roll.
        Me.Wire["xp"] = NumberIn(Me.Wire, "xp1") - 3;
        const std::int64_t gems = NumberIn(Me.Wire, "gems");
        std::int64_t points = 0;
        for (int step = 1; step <= std::ssize(script.Symbols); ++step) {
            SCOPED_TRACE(step);
            const Document answer = Step(script.Training, step);
            const std::int64_t symbol = At(answer, "/move/type");
            // The scripted number is the tested value here: it must be 0, or the symbol that came.
            EXPECT_THAT(script.Symbols[step - 1], AnyOf(0, symbol));
            EXPECT_EQ(answer.contains("levelup_rewards"), step == 9);
            EXPECT_EQ(answer.contains("giftselect"), symbol == 7);
            EXPECT_FALSE(answer.contains("battle_log"));
            if (symbol == 1) points += At(answer, "/move/val");
            if (symbol == 2) points += At(answer, "/move/crit_result/sc");
        }
        EXPECT_EQ(points, script.Points);
        EXPECT_EQ(NumberIn(Me.Wire, "gems"), gems + script.Gems);
    }
    for (int step = 1; step < 70; ++step) EXPECT_EQ(At(Step(3, step), "/move/type"), step == 5 ? 2 : 1) << step;
    EXPECT_EQ(NumberIn(Me.Wire, "lvl"), 3);
}

TEST_F(TrainingRollsTest, ARepeatedRollLooksTheSameAndPaysOnce) {
    const Document first = Step(1, 9);
    // The player is compared too, so the second call may change neither energy nor xp nor gems.
    EXPECT_EQ(Only(Step(1, 9), {"move", "levelup_rewards", "player"}),
              Only(first, {"move", "levelup_rewards", "player"}));

    // Step 10 has not been rolled yet, so it can't be answered as a repetition, and there is no
    // energy to pay for it.
    Me.Wire["en"] = 0;
    EXPECT_THAT(Only(Step(1, 10), {"ysmg", "move", "player"}), SizeIs(2));
    EXPECT_FALSE(Step(1, 10).contains("move"));
}

TEST_F(TrainingRollsTest, TheSkirmishPaysForEachCrit) {
    for (int crit = 1; crit <= 2; ++crit) {
        // Asking for the same step again pays again here: 10 xp after the first crit, 20 after the
        // second.
        Step(3, 5);
        EXPECT_EQ(NumberIn(Me.Wire, "xp"), 10 * crit);
    }
}

}  // namespace
}  // namespace Server
