#include "client/battle/roll/CritAttackPanel.h"
#include "client/shell/GameServices.h"
#include "client/tutorial/steps/TrainingScript.h"
#include "client/tutorial/training/Trainings.h"

namespace Velmora {

namespace {

using namespace Script;
using enum AvatarEmotion;

constexpr std::int64_t TrainingId = -1;

Action SpeakerFace(AvatarEmotion emotion) {
    return [emotion] {
        if (const auto view = GameServices::TryGetService<GuildMasterMessageAnimation>()) view->ChangeEmotion(emotion);
    };
}

TutorialStep CalmSpeaker() { return TutorialStep().Does(SpeakerFace(Normal)); }

TutorialStep HighlightTrainingBattle() {
    const auto invite = [] {
        CoverOn();
        ShowBubble(BubbleOf(IsKestrow() ? "TUTORIAL_3_1" : "TUTORIAL_3_2", Normal));
    };
    return HighlightTutorialTag("training_slot_-1", "enter training")
        .At("training 1")
        .Restores(4)
        .ReturnsTo("training 1")
        .Does([invite] { ShowAndThen(PanelType::Main, invite); });
}

TutorialStep GuildMasterRunsIn() {
    return WaitForSpeech().Numbered("training dialogue 1").Does([] {
        WhenShown(PanelType::TrainingPanel, [] {
            FullCoverClear();
            ShowSpeech({.Tag = "TUTORIAL_4_1", .Animate = true, .ShowDialogueButton = true});
        });
    });
}

TutorialStep SpeechAfterFirstAttack() {
    return WaitForSpeech().Numbered("dialogue 4 after attack animation").Does([] {
        TutorialUtils::WaitUntil(HasShownRolls(TrainingId, 1), [] {
            TutorialUtils::WaitSeconds(1.5f, [] { ShowSpeech({.Tag = "TUTORIAL_4_4", .ShowDialogueButton = true}); });
        });
    });
}

TutorialStep WaitForCritOpened() {
    return TutorialStep().Does([] {
        TutorialUtils::WaitForPanelOpened(PanelType::CritAttack, [] {
            if (const auto crit = PanelsManager::GetShowedPanel<CritAttackPanel>(PanelType::CritAttack))
                crit->SetIsTutorialBool();
        });
    });
}

// Without the screen there is nothing to fly from, and the step does not hold.
TutorialStep AnimateItemFromTraining() {
    return TutorialStep().Blocking().Holds([] {
        if (!TrainingScreen()) return Release();
        HideGoal();
        FlyToHeroTab(TrainingScreen()->GoalRewardPosition(), FirstTrainingReward());
    });
}

}  // namespace

StepList Training1_Steps::Get() {
    return Joined({
        StepList{
            HighlightTrainingBattle(), GuildMasterRunsIn(),
            Speech("TUTORIAL_4_2").Numbered("training dialogue 2").Finally(HideSpeech), BumpPlayButton(),
            Roll(),  // the first: an attack
        },
        HeldRoll("wait for attack and show dialogue 3", Surprised, {"TUTORIAL_4_3"}),
        StepList{
            SpeechAfterFirstAttack(),
            Speech("TUTORIAL_4_5", Happy)
                .Numbered("dialogue 5")
                .Finally(SpeakerFace(Normal))
                .Finally(ShowGoal)
                .Finally(HideSpeech),
            BumpPlayButton(), Roll(), Roll().WithHand(6), Roll().WithHand(6),
            WaitUntil(HasShownRolls(TrainingId, 4), SpeakerFace(Happy)), Roll().WithHand(3), CalmSpeaker(),
            Roll().WithHand(6),  // the sixth: a crit
        },
        HeldRoll("wait for crit and show dialogue", Surprised, {"TUTORIAL_4_6"}),
        StepList{
            CalmSpeaker(),
            WaitForCritOpened(),
            WaitSeconds(2),  // for the screen's entry
            HighlightTutorialTag("crit_attack_top", "tap on crit point").Blocking(false),
            WaitForClosing(PanelType::CritAttack),
            Speech("TUTORIAL_4_7", Happy2).Numbered("dialogue after crit"),
            Speech("TUTORIAL_4_8").Numbered("dialogue 2 after crit").Finally(HideSpeech),
            CalmSpeaker(),
            BumpPlayButton(),
            Roll().WithHand(3),
            WaitUntil(HasShownRolls(TrainingId, 8), SpeakerFace(Happy)),  // nobody asks for the eighth
            Roll().WithHand(3),                                           // the ninth: a new level
            CalmSpeaker(),
        },
        HeldRoll("wait for xp and show dialogue", Happy, {"TUTORIAL_4_9"}),
        StepList{
            WaitForOpening(PanelType::LevelUp).Blocking(),
            WaitForClosing(PanelType::LevelUp),
            Speech("TUTORIAL_4_10", Happy).Numbered("dialogue after level up"),
            Speech("TUTORIAL_4_11", Happy).Numbered("dialogue 2 after level up").Finally(HideSpeech),
            CalmSpeaker(),
            BumpPlayButton(),
            Roll().WithHand(3),  // the tenth: the crit that reaches the goal
            WaitForClosing(PanelType::CritAttack).Finally(FullCoverOff),
            WaitUntil([] { return Trainings::AchievedGoal(TrainingId, true); }).Blocking(),
            AnimateItemFromTraining(),
            // A restart skips the tap on the hero tab that comes next.
            Speech("TUTORIAL_4_12", Happy)
                .Numbered("score reached")
                .Restores(6)
                .ReturnsTo("second hero screen")
                .Finally(HideSpeech),
        },
    });
}

}  // namespace Velmora
