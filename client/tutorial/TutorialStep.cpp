/*
 * Fills in a step through chained setters that change the object and return it. The manager later
 * reads these fields to number and save the step, and the markers are chosen by its two show
 * flags. Start and finish actions are kept as one function each, which grows with every action
 * added.
 */
#include "client/tutorial/TutorialStep.h"

#include "client/shell/GameServices.h"
#include "client/tutorial/TutorialHand.h"
#include "client/tutorial/TutorialManager.h"

namespace Velmora {

namespace {

// Wraps the earlier function and the next one in a new function, so Does(a).Does(b) runs a and
// then b. An empty action changes nothing, which is what lets Holds be called without one.
void Append(TutorialStep::Action& actions, TutorialStep::Action next) {
    if (!next) return;
    actions = [earlier = std::move(actions), next = std::move(next)] {
        if (earlier) earlier();
        next();
    };
}

}  // namespace

bool TutorialStep::ShouldActivateMarker(const Tessane::TutorialMarker& marker) const {
    return dynamic_cast<const TutorialHand*>(&marker) ? ShowHand : ShowMarker;
}

bool TutorialStep::IsNumbered(const std::shared_ptr<const Tessane::TutorialStep>& step) {
    const auto* own = dynamic_cast<const TutorialStep*>(step.get());
    return own && own->SendToBI;
}

TutorialStep& TutorialStep::Numbered(std::string name) {
    Name = std::move(name);
    SendToBI = true;
    return *this;
}

TutorialStep& TutorialStep::RidesOn(std::string request) {
    SaveOnEndpoint = std::move(request);
    return *this;
}

TutorialStep& TutorialStep::At(std::string place) {
    Place = std::move(place);
    return *this;
}

TutorialStep& TutorialStep::ReturnsTo(std::string place) {
    ReturnPlace = std::move(place);
    return *this;
}

TutorialStep& TutorialStep::Restores(int state) {
    RestoreState = state;
    return *this;
}

TutorialStep& TutorialStep::Blocking(bool blocks) {
    BlockInput = blocks;
    return *this;
}

TutorialStep& TutorialStep::InTheLight() {
    DarkensOthers = false;
    return *this;
}

TutorialStep& TutorialStep::EndsOn(std::string tag) {
    Tag = std::move(tag);
    return *this;
}

// The last call decides the delay: WithHand() after WithHand(3) sets it back to 0.
TutorialStep& TutorialStep::WithHand(float delay) {
    ShowHand = true;
    ShowMarkerDelay = delay;
    return *this;
}

TutorialStep& TutorialStep::WithFrame() {
    ShowMarker = true;
    return *this;
}

TutorialStep& TutorialStep::Does(Action atStart) {
    Append(OnStart, std::move(atStart));
    return *this;
}

// The wait is switched on before the given action runs. In the other order, an action that ends
// the wait at once would have its effect undone.
TutorialStep& TutorialStep::Holds(Action atStart) {
    return Does([] { GameServices::TutorialManager()->SetShouldWait(true); }).Does(std::move(atStart));
}

TutorialStep& TutorialStep::Finally(Action atFinish) {
    Append(OnFinish, std::move(atFinish));
    return *this;
}

}  // namespace Velmora
