// The words that the scripts of the three trainings share. Without the training screen a step that needs it holds.
#pragma once
#include "client/tutorial/steps/Script.h"
#include "client/tutorial/training/GuildMasterMessageAnimation.h"
#include "client/tutorial/training/TrainingPanel.h"

namespace Velmora::Script {

Ref<TrainingPanel> TrainingScreen();  // missing unless it is shown
void ShowGoal();
void HideGoal();
Action FighterFace(AvatarEmotion emotion);  // of the guild master who stands on the line, not of the one who speaks

// ---- Speeches on the training screen

void ShowSpeech(const GuildMasterMessageConfig& speech);
void HideSpeech();
TutorialStep WaitForSpeech();  // until the speech is tapped; it stays
TutorialStep Speech(std::string tag, AvatarEmotion emotion = AvatarEmotion::Normal);

// The first speech of a training that a restart returns to.
class TrainingEntrance {
public:
    Action ByTap() const;  // for the step before, whose tap opens the screen; otherwise the speech's step opens it
    TutorialStep OpeningSpeech(std::int64_t trainingId, std::string tag) const;

private:
    std::shared_ptr<bool> _battleShowed = std::make_shared<bool>(false);
};

// ---- Rolls

TutorialStep BumpPlayButton();
TutorialStep Roll();  // ends when the server has accepted it; a hand points at the button
std::function<bool()> HasShownRolls(std::int64_t trainingId, int count);

// Follows a Roll. When its dice lie still, the game's time stops and the guild master explains them; the tap on his
// last speech lets the roll go on. Two steps, and one for each speech.
StepList HeldRoll(std::string name, AvatarEmotion emotion, const std::vector<std::string>& speeches);

// Leaves the input free, since the player may have to roll for it.
TutorialStep WaitUntil(std::function<bool()> condition, Action then = {});

}  // namespace Velmora::Script
