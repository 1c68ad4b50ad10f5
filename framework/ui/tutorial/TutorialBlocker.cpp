/*
 * Passes blocking and darkening on to two separate switches, so that either can change without the
 * other.
 */
#include "framework/ui/tutorial/TutorialBlocker.h"

#include "engine/content/Registered.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Tessane {

static const Registered<TutorialBlocker> registered;

void TutorialBlocker::ChangeActive(bool active) { _switch->SetState(active); }

void TutorialBlocker::ChangeDark(bool dark) { _darkSwitch->SetState(dark); }

}  // namespace Tessane
