/*
 * Stores the state, shows the matching object and then tells the listeners; setting the state it
 * already has does nothing.
 */
#include "engine/input/Toggle.h"

#include "engine/content/Registered.h"

namespace Engine {

static const Registered<Toggle> registered{{"Flip", &Toggle::Flip}, {"SetIsOn", &Toggle::SetIsOn}};

void Toggle::SetIsOn(bool isOn) {
    if (std::exchange(_isOn, isOn) == isOn) return;
    Show();
    OnValueChanged(isOn);
}

void Toggle::Show() {
    _whileOn->SetActive(_isOn);
    _whileOff->SetActive(!_isOn);
}

}  // namespace Engine
