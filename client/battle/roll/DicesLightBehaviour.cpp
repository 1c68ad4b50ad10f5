#include "engine/base/Namespaces.h"
#include "engine/content/Registered.h"

namespace Velmora {
namespace {

// Turns the gleam behind the dice, and shifts their shadows, as the view moves along the line.
class DicesLightBehaviour : public Component {
public:
    void OnCameraMove(float value) {
        Object().SetWorldRotation(Object().WorldRotation() + (_currentValue - value) * _multiplier);
        for (const Ref<SceneObject>& shadow : _dicesShadows) shadow->SetLocalPosition({-_multiplier * value, 0});
        _currentValue = value;
    }

private:
    float _multiplier = Field("_multiplier", 2.0f);
    std::vector<Ref<SceneObject>> _dicesShadows = Field("_dicesShadows");

    float _currentValue = 0;
};

const Registered<DicesLightBehaviour> registered{{"OnCameraMove", &DicesLightBehaviour::OnCameraMove}};

}  // namespace
}  // namespace Velmora
