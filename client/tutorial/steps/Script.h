// The words in which the scripts are written. A function that returns a step is a whole row of a script, and more can
// be chained to it. The others are for a step's actions. If a service is missing nothing is shown, and the step holds
// as usual.
#pragma once
#include "client/battle/messages/GuildMasterHomeMessageConfig.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/tutorial/TutorialGuildMasterMessage.h"
#include "client/tutorial/TutorialUtils.h"
#include "client/tutorial/steps/StepLists.h"

namespace Velmora::Script {

using Action = TutorialStep::Action;

constexpr float ReadingSeconds = 5;  // before the hand points at a speech

bool IsKestrow();
void Release();  // plays the following steps inside the call

// ---- Taps and waits

TutorialStep HighlightTutorialTag(std::string tag, std::string name);  // "tap this": numbered, blocking, with the hand
TutorialStep WaitSeconds(float seconds);                               // both block
TutorialStep WaitFrames(int frames);
TutorialStep WaitForOpening(PanelType type);  // both leave the input free
TutorialStep WaitForClosing(PanelType type);

// ---- Screens

bool IsShown(PanelType type);
bool IsInFront(PanelType type);                   // with no other on its way; true also when no screen is open
void WhenShown(PanelType type, Action action);    // at once, or at its next opening
void ShowAndThen(PanelType type, Action action);  // the same, and asks for it unless it is shown
void ReleaseWhenShown(PanelType type);            // a frame later, if it is there already

// ---- Covers

void CoverOn();  // these three reach the screens, and let taps through
void CoverOff();
void CoverClear();
void FullCoverDark();  // these reach the bars too, and take the taps while they are on
void FullCoverClear();
void FullCoverOff();
void BarsDark();  // the bars alone; the screen takes no taps either

// ---- The guild master

using Bubble = GuildMasterHomeMessageConfig;
Bubble BubbleOf(std::string tag, AvatarEmotion emotion);  // its text fades in, and it has a dialogue button
void ShowBubble(const Bubble& bubble);
void RemoveBubble();

void ShowMessage(TutorialGuildMasterMessageConfig message);  // over everything, on a dark ground
void HideMessage();
TutorialStep WaitForMessage();  // until the speech is tapped; it stays
TutorialStep Message(std::string tag, AvatarEmotion emotion = AvatarEmotion::Normal);

// ---- Items

std::uint64_t FirstTrainingReward();
void MarkAsNew(std::uint64_t item);
void FlyToHeroTab(Vector2 start, std::uint64_t item);  // on its arrival it is marked as new, and the step released

}  // namespace Velmora::Script
