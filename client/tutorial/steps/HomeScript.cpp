/*
 * Builds the steps that play on the home screen, in the hero panel and in the hero editor. The
 * functions only describe a step: their lambdas run later, when the step starts or finishes, and
 * so keep their own copies of bubbles and tags. Steps that open a panel hold until it is shown,
 * while the highlighting ones name a tag for the player to tap.
 */
#include "client/tutorial/steps/HomeScript.h"

#include "client/battle/messages/HomeMessages.h"
#include "client/shell/GameServices.h"

namespace Velmora::Script {

using enum AvatarEmotion;

// ---- At home

TutorialStep ShowMainPanel() {
    return TutorialStep().Numbered("show main panel").Blocking().Restores(1).Holds([] {
        PanelsManager::ShowWithoutFail(PanelType::Main);
        ReleaseWhenShown(PanelType::Main);
    });
}

// The place serves as both the step's name and its return point, so a player who quits here comes
// back to this same step.
TutorialStep OpenMainPanel(int restoreState, std::string place) {
    return TutorialStep()
        .Numbered("open main panel")
        .Blocking()
        .At(place)
        .Restores(restoreState)
        .ReturnsTo(place)
        .Holds([] {
            // The wait comes before the request because it hears only the next opening, and one
            // raised during the request would otherwise be missed. The release then follows a
            // frame later.
            TutorialUtils::WaitForPanelOpened(PanelType::Main, [] { TutorialUtils::WaitFrames(1, Release); });
            PanelsManager::ShowWithoutFail(PanelType::Main);
        });
}

TutorialStep WaitForDialogue(std::string name) {
    // The reading time is passed as the delay of the hand.
    return HighlightTutorialTag("next_dialogue", std::move(name)).WithHand(ReadingSeconds);
}

TutorialStep Dialogue(std::string name, Bubble bubble) {
    bubble.ShowTapToContinue = true;
    return WaitForDialogue(std::move(name)).Does([bubble] { ShowBubble(bubble); });
}

Bubble AtOnce(Bubble bubble) {
    bubble.AnimateText = false;
    return bubble;
}

Vector2 BubbleSender() {
    // Without the messages service the target is the zero vector.
    const auto bubbles = GameServices::TryGetService<HomeMessages>();
    return bubbles ? bubbles->SenderTarget() : Vector2{};
}

// The server gives the reward when it hears of the speech that follows.
TutorialStep ClaimBattleReward(HomeMessageReward type, std::int64_t amount, std::uint64_t item) {
    Bubble gift = AtOnce(BubbleOf("TUTORIAL_11_GIFT", Happy2));
    // The step asks for the tag "message_claim_button", so the bubble offers the claim button in
    // place of the dialogue button.
    gift.ShowDialogueButton = false;
    gift.ShowClaimButton = true;
    gift.RewardType = type;
    gift.RewardAmount = amount;
    gift.SkinId = item;
    return HighlightTutorialTag("message_claim_button", "claim skirmish reward").Does([gift] { ShowBubble(gift); });
}

// ---- The hero and the editor

Ref<HeroEditPanel> Editor() { return PanelsManager::GetShowedPanel<HeroEditPanel>(PanelType::HeroEdit); }

TutorialStep OpenHeroTabWith(Bubble bubble) {
    return HighlightTutorialTag("hero_tab_button", "open hero tab")
        .WithFrame()
        .Does(CoverOn)
        .Does([bubble] { ShowBubble(bubble); })
        .Finally(CoverOff);
}

TutorialStep WaitForHeroPanel(int restoreState, std::string place, Action prepare) {
    return TutorialStep()
        .Numbered("opened hero panel")
        .Blocking()
        .At(place)
        .Restores(restoreState)
        .ReturnsTo(place)
        .Holds(std::move(prepare))
        .Does([] {
            ReleaseWhenShown(PanelType::Hero);
            // The given preparation has run by now and may have opened the panel itself, so it is
            // requested only if it is not shown.
            if (!IsShown(PanelType::Hero)) PanelsManager::ShowWithoutFail(PanelType::Hero);
        });
}

TutorialStep MessageInEditor(std::string returnPlace, std::string tag) {
    const auto speak = [tag] {
        ShowMessage({.Tag = tag, .GuildMasterEmotion = Happy2});
        // The editor is looked up at each use, here and at the finish, because it may not be
        // showing by then.
        if (Editor()) Editor()->ChangeTapToCloseVisible(false);
    };
    // Finish actions keep their order: the message is hidden first, and then the editor gets back
    // the tap-to-close that was turned off while the guild master spoke.
    return WaitForMessage()
        .Numbered("guild master dialogue")
        .Restores(2)
        .ReturnsTo(std::move(returnPlace))
        .Does([speak] { ShowAndThen(PanelType::HeroEdit, speak); })
        .Finally(HideMessage)
        .Finally([] {
            if (Editor()) Editor()->ChangeTapToCloseVisible(true);
        });
}

TutorialStep WaitForHeroEditPanelClose() {
    return HighlightTutorialTag("hero_edit_close", "wait for hero edit panel close");
}

}  // namespace Velmora::Script
