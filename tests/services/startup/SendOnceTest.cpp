/*
 * Checks that a text is sent once its conditions hold, sent again after a failure, and left alone
 * after a success until StartOver. The requests are stored instead of answered, so the test
 * decides when and how each one ends.
 */
#include "services/startup/SendOnce.h"

#include "tests/support/framework/FrameworkTest.h"

namespace Tessane {
namespace {

using SendOnceTest = FrameworkTest;

TEST_F(SendOnceTest, WaitsForTheLoginAndAsksAgainUntilASuccess) {
    bool isLoggedIn = false;
    std::string text;
    std::vector<Callback<bool>> requests;
    SendOnce delivery({.MayBeSent = [&] { return isLoggedIn; },
                       .Text = [&] { return text; },
                       .Send = [&](const std::string&, Callback<bool> onAnswer) { requests.push_back(onAnswer); },
                       .PauseSeconds = 2});
    const auto sentAfter = [&](double seconds) {
        StepSeconds(seconds);
        return requests.size();
    };
    text = "id";
    EXPECT_EQ(sentAfter(3), 0u);
    isLoggedIn = true;
    text = "";
    EXPECT_EQ(sentAfter(1), 0u);
    text = "id";
    // Five seconds are longer than the pause, yet there is one request: while it is unanswered no
    // second one follows.
    ASSERT_EQ(sentAfter(5), 1u);

    requests.back()(false);
    // After the failure 1.9 s lie within the pause of 2 s, and 0.2 s more pass its end.
    EXPECT_EQ(sentAfter(1.9), 1u);
    ASSERT_EQ(sentAfter(0.2), 2u);

    requests.back()(true);
    EXPECT_EQ(sentAfter(5), 2u);
    delivery.StartOver();
    EXPECT_EQ(sentAfter(1.1), 3u);
}

}  // namespace
}  // namespace Tessane
