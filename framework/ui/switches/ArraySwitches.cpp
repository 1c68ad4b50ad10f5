// The switches that turn one of their targets on and the others off.
#include "engine/content/Registered.h"
#include "framework/ui/switches/BasicMultiSwitch.h"

namespace Tessane {
namespace {

class MultiSwitchGameObjectActive : public MultiSwitchWithArray<Ref<SceneObject>> {
    void SetObject(const Ref<SceneObject>& object, bool isOn, MultiSwitchAnimationMode) override {
        object->SetActive(isOn);
    }
};
const Registered<MultiSwitchGameObjectActive> gameObjectActive;

}  // namespace
}  // namespace Tessane
