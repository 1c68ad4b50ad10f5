// The words that both products' scripts share for what happens outside the trainings.
#pragma once
#include "client/hero/editor/HeroEditPanel.h"
#include "client/tutorial/steps/Script.h"

namespace Velmora::Script {

// ---- At home

TutorialStep ShowMainPanel();
TutorialStep OpenMainPanel(int restoreState, std::string place);  // a restart returns to it
TutorialStep WaitForDialogue(std::string name);                   // until the speech is tapped; it stays
TutorialStep Dialogue(std::string name, Bubble bubble);
Bubble AtOnce(Bubble bubble);  // without fading in
Vector2 BubbleSender();
TutorialStep ClaimBattleReward(HomeMessageReward type, std::int64_t amount, std::uint64_t item = 0);

// ---- The hero and the editor

constexpr std::uint64_t WelcomeItem = 256;

Ref<HeroEditPanel> Editor();  // missing unless it is shown
TutorialStep OpenHeroTabWith(Bubble bubble);
TutorialStep WaitForHeroPanel(int restoreState, std::string place, Action prepare);  // a restart returns to it
TutorialStep MessageInEditor(std::string returnPlace, std::string tag);
TutorialStep WaitForHeroEditPanelClose();

}  // namespace Velmora::Script
