// The scripts of the initial tutorial. A chapter into which a restart may return is told how many steps come before it,
// since it returns to an index of the whole list.
#pragma once
#include "client/tutorial/TutorialStep.h"

namespace Velmora {

using StepList = std::vector<TutorialStep>;

inline void Append(StepList& steps, const StepList& more) { steps.insert(steps.end(), more.begin(), more.end()); }
inline int CountOf(const StepList& steps) { return static_cast<int>(steps.size()); }

namespace InitialTutorial_Steps {
StepList Get();  // all of it, for the running product
StepList ForVelmora();
StepList ForKestrow();

// Chapters that both have.
StepList LaterTrainings(int stepsCount);  // the second and the third, with the speeches around them
StepList NameAndGuild();                  // the end
}  // namespace InitialTutorial_Steps
namespace Training1_Steps {
StepList Get(int stepsCount);  // rolls, crits and a level
}
namespace Training2_Steps {
StepList Get(int stepsCount);  // gifts, attack points and shields
}
namespace Training3_Steps {
StepList Get(int stepsCount);  // the preview of a battle, and its skirmish
}

}  // namespace Velmora
