/*
 * Supplies the steps and actions from which the training scripts are put together. Screen and
 * speech view are looked up at the moment of use, so an action does nothing when they are missing.
 * A held roll is the longest path: HeldRoll raises an event for the dice controller, which calls
 * Pause once the dice lie still and then polls a flag. The last speech's step runs EndPause and
 * sets that flag. Pause and EndPause must stay paired, or the game's time remains at 0.
 */
#include "client/tutorial/steps/TrainingScript.h"

#include "client/hero/figure/HeroRenderer.h"
#include "client/shell/GameServices.h"
#include "client/tutorial/training/TrainingDicesController.h"
#include "client/tutorial/training/Trainings.h"
#include "engine/scene/Time.h"

namespace Velmora::Script {

namespace {

void Pause(const GuildMasterMessageConfig& speech) {
    // Must come before the scale is set to 0: Show reads the time scale, so at scale 1 this text
    // still fades in, while the speeches that follow during the pause are there at once.
    ShowSpeech(speech);
    if (const auto screen = TrainingScreen()) screen->ChangeDarkVisible(true);
    FullCoverDark();
    Time::SetScale(0);
    // Ends the step in which HeldRoll armed the pause, so that the dice can pulse next.
    Release();
}

void EndPause() {
    Time::SetScale(1);
    HideSpeech();
    FullCoverClear();
    if (const auto screen = TrainingScreen()) screen->ChangeDarkVisible(false);
}

TutorialStep BumpDices() {
    return TutorialStep().Numbered("bump dices").Blocking().Holds([] {
        if (const auto screen = TrainingScreen()) screen->BumpDices(3, TutorialUtils::UntilCleared(Release));
    });
}

}  // namespace

Ref<TrainingPanel> TrainingScreen() { return PanelsManager::GetShowedPanel<TrainingPanel>(PanelType::TrainingPanel); }

void ShowGoal() {
    if (const auto screen = TrainingScreen()) screen->ChangeGoalActive(true);
}

void HideGoal() {
    if (const auto screen = TrainingScreen()) screen->ChangeGoalActive(false);
}

// The screen and its hero are fetched when the action runs, and either may be missing then.
Action FighterFace(AvatarEmotion emotion) {
    return [emotion] {
        if (const auto screen = TrainingScreen(); screen && screen->GmHero()) screen->GmHero()->SetupEmotion(emotion);
    };
}

// ---- Speeches

void ShowSpeech(const GuildMasterMessageConfig& speech) {
    if (const auto view = GameServices::TryGetService<GuildMasterMessageAnimation>()) view->Show(speech);
}

void HideSpeech() {
    if (const auto view = GameServices::TryGetService<GuildMasterMessageAnimation>()) view->Disable();
}

TutorialStep WaitForSpeech() {
    return TutorialStep().Blocking().EndsOn("training_next_dialogue").WithHand(ReadingSeconds).Holds();
}

// The text stays when the step ends. The next Speech replaces it, and after the last one something
// else has to call HideSpeech, as EndPause does.
TutorialStep Speech(std::string tag, AvatarEmotion emotion) {
    return WaitForSpeech().Does(
        [tag, emotion] { ShowSpeech({.Tag = tag, .ShowDialogueButton = true, .GuildMasterEmotion = emotion}); });
}

Action TrainingEntrance::ByTap() const {
    return [battleShowed = _battleShowed] { *battleShowed = true; };
}

TutorialStep TrainingEntrance::OpeningSpeech(std::int64_t trainingId, std::string tag) const {
    const auto speak = [tag] {
        // The cover goes at once, the speech follows a second later.
        TutorialUtils::WaitSeconds(1, [tag] { ShowSpeech({.Tag = tag, .ShowDialogueButton = true}); });
        FullCoverClear();
    };
    const auto enter = [battleShowed = _battleShowed, trainingId, speak] {
        // The exchange reads the flag and sets it in one go. After a tap it was true, so the
        // screen is already on its way and is just awaited. When the script starts at this step,
        // it was false and the screen is opened below.
        if (std::exchange(*battleShowed, true)) return WhenShown(PanelType::TrainingPanel, speak);
        // The wait is set up before the panel is requested, so an opening that happens at once
        // isn't missed.
        TutorialUtils::WaitForPanelOpened(PanelType::TrainingPanel, speak);
        PanelsManager::ShowWithoutFail(PanelType::TrainingPanel, TrainingPanel::Config{trainingId});
    };
    return WaitForSpeech().Numbered("dialogue").Does(enter).Finally(HideSpeech);
}

// ---- Rolls

TutorialStep BumpPlayButton() {
    return TutorialStep().Numbered("bump play button").Blocking().Holds([] {
        if (const auto screen = TrainingScreen()) screen->BumpPlayButton(2, TutorialUtils::UntilCleared(Release));
    });
}

TutorialStep Roll() { return HighlightTutorialTag("training_play_button", "tap play button").Blocking(false); }

// StepNo moves on when a roll's result is shown, not when the roll is accepted. With a count of 2
// this turns true at step number 3.
std::function<bool()> HasShownRolls(std::int64_t trainingId, int count) {
    return [trainingId, count] { return Trainings::StepNo(trainingId) > count; };
}

// Needs at least one speech, since it reads the first. Three speeches give five steps: arm the
// pause, pulse the dice, then one for each speech. The first text is shown twice, by Pause without
// a button and by its own step with one.
StepList HeldRoll(std::string name, AvatarEmotion emotion, const std::vector<std::string>& speeches) {
    const auto mayGoOn = std::make_shared<bool>(false);  // the dice may outlive the tutorial
    // The first speech offers its button when the dice have pulsed. Until then no tap counts.
    const GuildMasterMessageConfig first{
        .Tag = speeches.front(), .ShowTapToContinue = false, .GuildMasterEmotion = emotion};
    // Clears the flag again in case the step is run anew, as a flag left true would let the dice
    // pass without a stop. Without the screen nothing is raised and the step keeps holding.
    const auto arm = [mayGoOn, first] {
        if (!TrainingScreen()) return;
        *mayGoOn = false;
        GameServices::Rise(
            SetupDicesRollPauseActionEvent{.PauseAction = TutorialUtils::UntilCleared([first] { Pause(first); }),
                                           .BlockingFunc = [mayGoOn] { return *mayGoOn; }});
    };

    StepList steps{TutorialStep().Numbered(std::move(name)).Blocking().Holds(arm), BumpDices(),
                   Speech(speeches.front(), emotion).Numbered("highlight dialogue button")};
    for (std::size_t i = 1; i < speeches.size(); ++i) steps.push_back(Speech(speeches[i], emotion));
    // With a single speech the last step is also the first one, so it both offers the button and
    // ends the pause.
    steps.back().Finally(EndPause).Finally([mayGoOn] { *mayGoOn = true; });
    return steps;
}

TutorialStep WaitUntil(std::function<bool()> condition, Action then) {
    return TutorialStep().Holds([condition, then] {
        TutorialUtils::WaitUntil(condition, [then] {
            // Runs before the release, so its effects are in place when the next step begins.
            if (then) then();
            Release();
        });
    });
}

}  // namespace Velmora::Script
