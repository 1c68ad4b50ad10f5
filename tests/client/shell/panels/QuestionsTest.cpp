#include "client/shell/panels/ConfirmPanel.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shell/panels/QmarkPanel.h"
#include "tests/support/client/ShellTest.h"

namespace Velmora {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class QuestionsTest : public ShellTest {
protected:
    // These screens translate when they open, so each language gets an opening of its own.
    void OpenInBothLanguages(PanelType type, const PanelConfig& config, const std::string& picture) {
        for (const std::string language : {"de", "en"}) {
            Core().GetService<PanelsManager>()->Close(1);
            StepSeconds(0.3);
            SetLanguage(language);
            PanelsManager::Show(type, config);
            StepSeconds(0.5);
            TakePicture(language == "de" ? picture + "-de" : picture);
        }
    }
};

TEST_F(QuestionsTest, TheBackKeyAsksBeforeTheGameEnds) {
    GoHome();
    for (const std::string answer : {"No", "", "Yes"}) {
        PressKey(Key::Escape);
        StepSeconds(0.5);
        EXPECT_EQ(TextOf("Confirm/Message"), "Do you really want to leave the game?");
        if (answer == "No") TakePictures("confirm-exit");
        if (answer.empty())
            PressKey(Key::Escape);
        else
            Tap("Confirm/" + answer);
        StepSeconds(0.5);
        EXPECT_EQ(IsShown("Confirm"), answer == "Yes");  // then nothing moves any more
        EXPECT_EQ(_application->HasQuit(), answer == "Yes");
    }
}

TEST_F(QuestionsTest, TheAnswerComesOnceAndBeforeTheScreenCloses) {
    GoHome();
    std::vector<PanelType> stackAtAnswer;
    const auto onConfirm = Late([&](bool isYes) {
        _verdicts.push_back(isYes);
        stackAtAnswer = Core().GetService<PanelsManager>()->BackStack();
    });
    OpenInBothLanguages(PanelType::Confirm, ConfirmPanel::Config{onConfirm, "T_ACCOUNT_ALREADY_EXISTS_WARNING"},
                        "confirm");
    OpenInBothLanguages(PanelType::ConfirmLowerDivisionTransfer,
                        ConfirmPanel::Config{onConfirm, "T_JOIN_GUILD_DIVISION_LIMIT_CONFIRM", {"20"}},
                        "confirm-division");
    EXPECT_THAT(TextOf("Message"), HasSubstr("level 20"));

    Tap("Yes");
    Tap("No");
    EXPECT_THAT(_verdicts, ElementsAre(true));
    EXPECT_THAT(stackAtAnswer, ElementsAre(PanelType::Main, PanelType::ConfirmLowerDivisionTransfer));
    StepSeconds(0.5);
    EXPECT_FALSE(IsShown("ConfirmLowerDivisionTransfer"));
}

TEST_F(QuestionsTest, WhatTheAnswerOpensStays) {
    GoHome();
    const auto panels = Core().GetService<PanelsManager>();
    panels->PreloadPanel(PanelType::QmarkPanel, {});
    StepFrames(2);
    const Callback<bool> help =
        Late([] { PanelsManager::Show(PanelType::QmarkPanel, QmarkPanel::Config{"T_RATE_US"}); });
    ConfirmPanel::Show({Late([&] { ConfirmPanel::Show({help, "T_EXIT_GAME_WARNING"}); }), "T_RATE_US"});
    StepSeconds(0.5);
    Tap("Confirm/Yes");
    StepSeconds(0.5);
    EXPECT_EQ(TextOf("Confirm/Message"), "Do you really want to leave the game?");
    Tap("Confirm/No");
    StepSeconds(0.5);
    EXPECT_THAT(panels->BackStack(), ElementsAre(PanelType::Main, PanelType::QmarkPanel));
}

TEST_F(QuestionsTest, HelpShowsItsText) {
    GoHome();
    OpenInBothLanguages(PanelType::QmarkPanel, QmarkPanel::Config{"T_ACCOUNT_ALREADY_EXISTS_WARNING"}, "help");
    EXPECT_THAT(TextOf("QmarkPanel/Help"), HasSubstr("another hero"));
    Tap("QmarkPanel/Ok");
    StepSeconds(0.5);
    EXPECT_FALSE(IsShown("QmarkPanel"));
}

}  // namespace
}  // namespace Velmora
