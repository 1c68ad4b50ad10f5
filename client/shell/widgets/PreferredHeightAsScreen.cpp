#include "engine/canvas/LayoutElement.h"
#include "engine/content/Registered.h"

#include <algorithm>

namespace Velmora {
namespace {

// Asks the layout for a share of another rectangle's height, as that is when it wakes.
class PreferredHeightAsScreen : public Component {
    void OnWake() override {
        const float height = _parent->LocalRect().Size().Y * _ratio;
        _layoutElement->Preferred.Y = _minHeight > 0 ? std::max(height, _minHeight) : height;
    }

    Ref<LayoutElement> _layoutElement = Field("_layoutElement", SameObject);
    float _minHeight = Field("_minHeight");
    Ref<SceneObject> _parent = Field("_parent");
    float _ratio = Field("_ratio", 1.0f);
};

const Registered<PreferredHeightAsScreen> registered;

}  // namespace
}  // namespace Velmora
