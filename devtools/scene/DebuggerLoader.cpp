#include "engine/content/Registered.h"
#include "engine/content/Template.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Time.h"
#include "engine/text/Label.h"
#include "framework/core/device/DeviceInfo.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

// Frames a second, milliseconds a frame and the number of scene objects, over the last half second.
class DebugOverlay : public Component {
    static constexpr double RefreshSeconds = 0.5;

    void OnUpdate() override {
        ++_frames;
        _seconds += Time::RealDelta();
        if (_seconds < RefreshSeconds) return;
        int objects = 0;
        Scene::Current().Root().ForEachBelow([&](SceneObject&) { ++objects; });
        _text->SetText(
            fmt::format("{:.0f} fps\n{:.1f} ms\n{} obj", _frames / _seconds, 1000 * _seconds / _frames, objects));
        _frames = 0;
        _seconds = 0;
    }

    Ref<Label> _text = Field("_text", SameObject);
    int _frames = 0;
    double _seconds = 0;
};

class DebuggerLoader : public Component {
    void OnWake() override {
        if (!DeviceInfo::IsProdBuild) Instantiate(Template::Load("DevTools/DebugOverlay"), Object())->SetActive(true);
    }
};

const Registered<DebugOverlay> registeredOverlay;
const Registered<DebuggerLoader> registered;

}  // namespace
}  // namespace Velmora
