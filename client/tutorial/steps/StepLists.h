// The scripts of the initial tutorial. A step may return to a place in another script.
#pragma once
#include "client/tutorial/TutorialStep.h"

namespace Velmora {

using StepList = std::vector<TutorialStep>;

inline StepList Joined(std::initializer_list<StepList> parts) {
    StepList steps;
    for (const StepList& part : parts) steps.insert(steps.end(), part.begin(), part.end());
    return steps;
}

namespace InitialTutorial_Steps {
StepList Get();  // all of it, for the running product
StepList ForVelmora();
StepList ForKestrow();

// Chapters that both products have.
StepList LaterTrainings();  // the second and the third, with the speeches around them
StepList NameAndGuild();    // the end
}  // namespace InitialTutorial_Steps
namespace Training1_Steps {
StepList Get();  // rolls, crits and a level
}
namespace Training2_Steps {
StepList Get();  // gifts, attack points and shields
}
namespace Training3_Steps {
StepList Get();  // the preview of a battle, and its skirmish
}

}  // namespace Velmora
