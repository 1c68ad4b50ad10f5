#pragma once
#include "engine/base/Namespaces.h"
#include "engine/content/Template.h"

namespace Velmora {

// Starts the inspector, once, when it is told to. That writes the tree of scene objects into the log.
class RemoteInspectorInitializer : public Component {
public:
    void Initialize();

private:
    Template _template = Field("_template");
    Ref<SceneObject> _inspector;
};

}  // namespace Velmora
