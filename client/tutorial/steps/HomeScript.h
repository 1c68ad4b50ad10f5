// The words that both products' scripts share for what happens outside the trainings.
#pragma once
#include "client/hero/editor/HeroEditPanel.h"
#include "client/tutorial/steps/Script.h"

namespace Velmora::Script {

// ---- At home

TutorialStep ShowMainPanel();
TutorialStep OpenMainPanel(int restoreState, int returnToStep);
TutorialStep WaitForDialogue(std::string name);  // until it is tapped; it stays
TutorialStep Dialogue(std::string name, Bubble bubble);
Bubble AtOnce(Bubble bubble);  // without fading in
Vector2 BubbleSender();

// ---- The hero and his editor

Ref<HeroEditPanel> Editor();  // missing unless it is shown
TutorialStep WaitForHeroPanel(int restoreState, int returnToStep, Action prepare);
TutorialStep MessageInEditor(int returnToStep, std::string tag);

}  // namespace Velmora::Script
