// What the steps of a tutorial wait for. Each action runs at most once, and none after ClearAll, which every stop
// calls. Without the game's TutorialManager nothing is waited for.
#pragma once
#include "client/shell/panels/PanelType.h"
#include "engine/scene/Callback.h"

namespace Velmora::TutorialUtils {

using Action = std::function<void()>;

// Wait for the next opening or closing, whatever is shown now. If an action adds another wait for the same one, it runs
// in the same pass.
void WaitForPanelOpened(PanelType type, Action action);
void WaitForPanelClosed(PanelType type, Action action);

// With 0 or less the action never runs.
void WaitSeconds(float seconds, Action action);  // game time
void WaitFrames(int frames, Action action);

void WaitUntil(std::function<bool()> predicate, Action action);
Engine::Callback<> UntilCleared(Action action);  // for an animation that reports its end

void ClearAll();

}  // namespace Velmora::TutorialUtils
