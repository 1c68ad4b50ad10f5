#include "client/tutorial/steps/HomeScript.h"

namespace Velmora {

namespace {

using namespace Script;
using enum AvatarEmotion;

// Our hero is not shown beside the backpack.
Bubble WithBackpack(std::string tag, AvatarEmotion emotion) {
    Bubble bubble = BubbleOf(std::move(tag), emotion);
    bubble.ShowBackpack = true;
    bubble.ShowOurHero = false;
    return bubble;
}

TutorialStep OpenHeroTab() { return OpenHeroTabWith(AtOnce(WithBackpack("TUTORIAL_1_4", Happy2))); }

// Any item will do.
TutorialStep WearCosmetic() {
    TutorialStep step = TutorialStep().Numbered("tap on item").Blocking().EndsOn("hero_cosmetic");
    step.ShowMarkerDelay = 15;
    return step.Holds(CoverOn).Does(RemoveBubble).Finally(CoverClear);
}

TutorialStep WaitForHeroEdit() {
    TutorialStep step = TutorialStep().Blocking().WithHand().Holds([] { ReleaseWhenShown(PanelType::HeroEdit); });
    step.Name = "wait for hero edit";
    return step;
}

TutorialStep InTheDark(TutorialStep step) { return step.Does(CoverOn).Finally(CoverOff); }

TutorialStep CloseEditor() { return InTheDark(WaitForHeroEditPanelClose().WithHand(3)); }

}  // namespace

StepList InitialTutorial_Steps::ForKestrow() {
    return Joined({
        StepList{
            ShowMainPanel(),
            Dialogue("dialogue 1", WithBackpack("TUTORIAL_1_1", Happy2)).WithHand(),
            Dialogue("dialogue 2", WithBackpack("TUTORIAL_1_2", Surprised)),
            Dialogue("dialogue 3", WithBackpack("TUTORIAL_1_3", Normal)),
            OpenHeroTab(),
            WaitForHeroPanel(3, "first hero screen", [] { MarkAsNew(WelcomeItem); }),
            HighlightTutorialTag("hero_edit_button", "tap edit button"),
            MessageInEditor("first hero screen", "TUTORIAL_2_1"),
            WearCosmetic(),
            MessageInEditor("first hero screen", "TUTORIAL_2_2"),
            CloseEditor(),
            OpenMainPanel(3, "home before training 1"),
        },
        Training1_Steps::Get(),
        StepList{
            OpenHeroTab(),
            WaitForHeroPanel(5, "second hero screen", [] { MarkAsNew(FirstTrainingReward()); }),
            HighlightTutorialTag("hero_edit_button", "open hero edit panel"),
            WaitForHeroEdit(),
            InTheDark(HighlightTutorialTag("hero_edit_skins_button", "open skin drawer")),
            InTheDark(HighlightTutorialTag("hero_skin_1", "wear new skin")),
            InTheDark(HighlightTutorialTag("hero_save_skin", "save selected skin")),
            CloseEditor().ReturnsTo("home before training 2"),
            OpenMainPanel(5, "home before training 2"),
        },
        InitialTutorial_Steps::LaterTrainings(),
        StepList{ClaimBattleReward(HomeMessageReward::Energy, 10)},
        InitialTutorial_Steps::NameAndGuild(),
    });
}

}  // namespace Velmora
