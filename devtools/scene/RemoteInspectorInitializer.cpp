#include "devtools/scene/RemoteInspectorInitializer.h"

#include "engine/content/Registered.h"
#include "engine/scene/Scene.h"
#include "framework/core/Services.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

void DescribeTree(const SceneObject& object, int depth, std::string& text) {
    std::vector<std::string> components;
    for (const auto& component : object.Components()) components.push_back(ShortNameOf(typeid(*component)));
    text += fmt::format("\n{:{}}{}{} [{}]", "", 2 * depth, object.Name, object.IsActive() ? "" : " (off)",
                        fmt::join(components, ", "));
    for (const auto& child : object.Children()) DescribeTree(*child, depth + 1, text);
}

class RemoteInspector : public Component {
    void OnWake() override {
        std::string text = "scene objects:";
        DescribeTree(Scene::Current().Root(), 0, text);
        Services::Log("INSPECTOR").Info(text);
    }
};

const Registered<RemoteInspector> registeredInspector;
const Registered<RemoteInspectorInitializer> registered{{"Initialize", &RemoteInspectorInitializer::Initialize}};

}  // namespace

void RemoteInspectorInitializer::Initialize() {
    if (_inspector) return Services::Log().Warning("already initialized");
    if (!_template) return Services::Log().Warning("the template of the remote inspector is missing");
    _inspector = Instantiate(_template, Scene::Current().Root());
    _inspector->SetActive(true);
}

}  // namespace Velmora
