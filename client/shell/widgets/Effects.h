#pragma once
#include "engine/scene/Component.h"
#include "framework/ui/widgets/TessaneImage.h"

namespace Engine {
class ParticleSystem;
}

namespace Velmora {

class ParallaxObject;

// One, two, three dots, and again.
class DotDotDot : public Component {
protected:
    void OnWake() override { ShowNext(); }
    void OnUpdate() override;

private:
    void ShowNext();

    Ref<Label> _text = Field("_text", SameObject);
    float _delaySec = Field("_delaySec", 0.4f);  // real time
    float _counter = 0;
    int _dots = 0;
};

// Sparks where the player touches the screen.
class TouchEffect : public Component {
protected:
    void OnUpdate() override;

private:
    Ref<ParticleSystem> _particle = Field("_particle", SameObject);
    bool _wasTouch = false;
};

// Moves the layers of a background against a list that scrolls, each further one faster.
class ParallaxBehaviour : public Component {
public:
    void OnScrollValueChanged(Vector2 /*value*/) { MoveLayers(); }

protected:
    void OnEnable() override { MoveLayers(); }

private:
    void MoveLayers();

    Ref<SceneObject> _root = Field("_root");
    std::vector<Ref<ParallaxObject>> _objects = Field("_objects");
};

// An image with a hole: the upright rectangle of its parent, the mask, is left out. The pointer is caught there too.
class CutoutImage : public TessaneImage {
public:
    void Draw(Painter& painter, const Visual& visual) override;
};

}  // namespace Velmora
