#pragma once
#include "framework/ui/tutorial/Tutorial.h"

namespace Velmora {

// A step of the game's tutorials. A script writes one as a chain:
//
//     TutorialStep().Numbered("tap edit button").Blocking().EndsOn("hero_edit_button").WithHand().Holds()
struct TutorialStep : Tessane::TutorialStep {
    static constexpr std::string_view SaveEndpoint = "player/savetutorial";
    using Action = std::function<void()>;

    TutorialStep() { SaveOnEndpoint = SaveEndpoint; }
    bool ShouldActivateMarker(const Tessane::TutorialMarker& marker) const override;
    static bool IsNumbered(const std::shared_ptr<const Tessane::TutorialStep>& step);

    TutorialStep& Numbered(std::string name);
    TutorialStep& RidesOn(std::string request);  // it is saved with that request, and not when it starts
    TutorialStep& At(std::string place);         // a name for this step, which no other has
    TutorialStep& ReturnsTo(std::string place);  // the step with which the tutorial goes on for a player who quits here
    TutorialStep& Restores(int state);           // the server's number of the state that the player then finds
    TutorialStep& Blocking(bool blocks = true);
    TutorialStep& InTheLight();  // the element that it asks for darkens nothing: a moment worth seeing
    TutorialStep& EndsOn(std::string tag);
    TutorialStep& WithHand(float delay = 0);
    TutorialStep& WithFrame();

    // Actions add up, and run in the order given.
    TutorialStep& Does(Action atStart);
    TutorialStep& Holds(Action atStart = {});  // until its tag is tapped, or until it is released
    TutorialStep& Finally(Action atFinish);

    std::string Place, ReturnPlace;   // InitialTutorial_Steps::Get finds the index
    std::optional<int> RestoreState;  // for the server
    bool SendToBI = false;            // it is numbered
    bool ShowHand = false;
};

}  // namespace Velmora
