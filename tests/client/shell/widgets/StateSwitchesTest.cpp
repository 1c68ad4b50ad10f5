/*
 * Checks that switches follow the step of a tutorial, the screen in front and whether a given
 * panel is open. Each test sets up switches of its own or uses those of the bottom menu, changes
 * what they follow and then reads their state. Between the two it steps a frame or half a second,
 * because the switches are read only after the game has moved on.
 */
#include "client/shell/panels/PanelsManager.h"
#include "client/shell/panels/QmarkPanel.h"
#include "client/shell/widgets/PanelButtons.h"
#include "client/tutorial/TutorialManager.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "tests/framework/ui/tutorial/SampleTutorial.h"
#include "tests/support/client/ShellTest.h"

namespace Velmora {
namespace {

using StateSwitchesTest = ShellTest;

TEST_F(StateSwitchesTest, ASwitchFollowsTheStepsOfATutorial) {
    GoHome();
    const auto early = Show(R"({"MultiSwitchGameObjectActive": {}, "TutorialEnabledSwitch": {"_tutorialStepMin": 2}})")
                           .Get<MultiSwitch>();
    const auto late = Show(R"({"MultiSwitchGameObjectActive": {}, "TutorialEnabledSwitch": {"_tutorialStepMax": 2}})")
                          .Get<MultiSwitch>();
    const auto states = [&] { return std::pair(early->State(), late->State()); };
    EXPECT_EQ(states(), std::pair(0, 0));
    const auto step = std::make_shared<TutorialStep>();
    // Each step asks to wait when it starts, so the tutorial stands still until the loop below
    // clears the wait; the next Step then starts the following one, which waits again.
    step->OnStart = [] { GameServices::TutorialManager()->SetShouldWait(true); };
    const auto tutorial = std::make_shared<SampleTutorial>();
    tutorial->List.assign(4, step);
    GameServices::TutorialManager()->StartTutorial(tutorial);
    Step();
    // Counting steps from 0, the switch with a minimum of 2 is at 1 during steps 0 and 1, the one
    // with a maximum of 2 only during step 3, and neither during step 2.
    for (const auto& expected : {std::pair(1, 0), {1, 0}, {0, 0}, {0, 1}}) {
        EXPECT_EQ(states(), expected);
        GameServices::TutorialManager()->SetShouldWait(false);
        Step();
    }
    EXPECT_EQ(states(), std::pair(0, 0));
}

TEST_F(StateSwitchesTest, TheBottomMenuLightsTheScreenInFront) {
    GoHome();
    const auto litButtons = [&] {
        std::string names;
        // The names of lit buttons are joined, so equality with a single name also proves that no
        // other button is lit.
        for (const auto& button : Find("BottomMenu/Buttons")->Children())
            if (button->Get<MultiSwitch>()->State() == 1) names += button->Name;
        return names;
    };
    EXPECT_EQ(litButtons(), "Home");
    for (const char* name : {"GuildButton", "ChatButton", "GuildButton", "ShopTab", "ChatButton"}) {
        TapWhenShown("BottomMenu/" + std::string(name));
        StepSeconds(0.5);
        EXPECT_EQ(litButtons(), name);
    }
    // The chat was opened last, after the shop, so closing it must light ShopTab again.
    PanelsManager::GetShowedPanel(PanelType::GuildChat)->Close();
    StepSeconds(0.5);
    EXPECT_EQ(litButtons(), "ShopTab");
    PanelsManager::Show(PanelType::QmarkPanel, QmarkPanel::Config{.Tag = "T_OK"});
    StepSeconds(0.5);
    EXPECT_EQ(litButtons(), "ShopTab") << "below a popup";
}

TEST_F(StateSwitchesTest, AQuestionMarkOpensTheHelpAndASwitchFollowsThatScreen) {
    GoHome();
    SceneObject& mark = Show(R"({"Qmark": {"_tag": "T_OK"}, "MultiSwitchGameObjectActive": {},
                                 "PanelOpenedListener": {"_type": "QmarkPanel"}})");
    mark.Get<Qmark>()->OnClick();
    StepSeconds(0.5);
    EXPECT_EQ(mark.Get<MultiSwitch>()->State(), 1);
    PanelsManager::GetShowedPanel(PanelType::QmarkPanel)->Close();
    StepSeconds(0.5);
    EXPECT_EQ(mark.Get<MultiSwitch>()->State(), 0);
}

}  // namespace
}  // namespace Velmora
