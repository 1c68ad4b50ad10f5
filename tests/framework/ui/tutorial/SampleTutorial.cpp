/*
 * Registers empty subclasses of the tutorial's manager, tag and marker, and appends steps to a
 * tutorial under test.
 */
#include "tests/framework/ui/tutorial/SampleTutorial.h"

#include "engine/content/Registered.h"
#include "framework/ui/tutorial/TutorialMarker.h"
#include "framework/ui/tutorial/TutorialTag.h"

namespace Tessane {

namespace {

class SampleTutorialManager : public TutorialManager {};
class SampleTutorialTag : public TutorialTag {};
class SampleTutorialMarker : public TutorialMarker {};

const Registered<SampleTutorialManager> manager;
const Registered<SampleTutorialTag> tag;
const Registered<SampleTutorialMarker> marker;

}  // namespace

// The list shares ownership, so the returned reference outlives this call and further additions.
TutorialStep& SampleTutorial::AddStep() {
    const auto step = std::make_shared<TutorialStep>();
    List.push_back(step);
    return *step;
}

}  // namespace Tessane
