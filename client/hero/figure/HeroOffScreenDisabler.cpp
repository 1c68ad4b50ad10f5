/*
 * Compares the collider's rectangle with the view in each update and switches the figure on or off
 * to match. An undressed figure must first get its group's turn, which spreads the loading over
 * frames. Forcing a state acts at once and holds the updates off until it is cleared.
 */
#include "client/hero/figure/HeroOffScreenDisabler.h"

#include "client/hero/figure/HeroRenderer.h"
#include "client/hero/figure/HeroRendererInstance.h"
#include "engine/canvas/Camera.h"
#include "engine/content/Registered.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Time.h"

namespace Velmora {

static const Registered<HeroOffScreenDisabler> registered;

bool HeroOffScreenDisabler::IsOffScreen() const {
    const Rect view = _camera ? _camera->View() : Scene::Current().Root().LocalRect();
    return view.Overlap(_collider->WorldBounds()).IsEmpty();
}

void HeroOffScreenDisabler::Force(bool isOn) {
    _forced = true;
    if (const auto figure = _heroRenderer->Instance()) figure->Object().SetActive(isOn);
}

void HeroOffScreenDisabler::SetGender(std::optional<PlayerGender> gender) {
    _gender = gender;
    if (const auto figure = gender ? _heroRenderer->Instance() : nullptr) figure->Object().SetActive(false);
}

void HeroOffScreenDisabler::OnUpdate() {
    if (_forced || !_gender || !_heroRenderer) return;
    const Ref<HeroRendererInstance> figure = _heroRenderer->Instance();
    if (!figure) return;
    const bool isInSight = !IsOffScreen();
    const bool hasToDress = isInSight && !figure->Object().IsActive() && !figure->ElementsLoadedSuccessfully();
    // A turn is asked for only when it is needed, because asking uses it up.
    if (!hasToDress || TakeTurnOfGroup()) figure->Object().SetActive(isInSight);
}

bool HeroOffScreenDisabler::TakeTurnOfGroup() {
    static std::map<std::string, int> enabledGroups;  // the frame of each group's last turn
    // The exchange stores this frame and gives back the last one: in frame 120 the first caller
    // finds 119 or less and has the turn, the second finds 120 and waits.
    return _activateGroup.empty() || std::exchange(enabledGroups[_activateGroup], Time::Frame()) != Time::Frame();
}

}  // namespace Velmora
