#include "engine/content/Registered.h"

namespace Velmora {
namespace {

// Marks a layer of a background that a ParallaxBehaviour moves.
class ParallaxObject final : public Component {
public:
    SceneObject& RectTransform() const { return Object(); }
    float Multiplier() const { return _multiplier; }

private:
    float _multiplier = Field("_multiplier");
};

// Moves the layers of a background against a list that scrolls, each further one faster.
class ParallaxBehaviour : public Component {
public:
    void OnScrollValueChanged(Vector2 /*value*/) { MoveLayers(); }

private:
    void OnEnable() override { MoveLayers(); }
    void MoveLayers() {
        float depth = 0;
        for (const auto& layer : _objects)
            layer->RectTransform().Placement.Position.Y = _root->Placement.Position.Y * --depth * layer->Multiplier();
    }

    Ref<SceneObject> _root = Field("_root");
    std::vector<Ref<ParallaxObject>> _objects = Field("_objects");
};

const Registered<ParallaxObject> registeredLayer;
const Registered<ParallaxBehaviour> registered{{"OnScrollValueChanged", &ParallaxBehaviour::OnScrollValueChanged}};

}  // namespace
}  // namespace Velmora
