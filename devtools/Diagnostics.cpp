/*
 * Loads one content template into the current scene, and throws when it cannot be read instead of
 * going on without it.
 */
#include "devtools/Diagnostics.h"

#include "engine/content/Template.h"
#include "engine/scene/Scene.h"

namespace Velmora {

void LoadDiagnostics() {
    const Engine::Template source = Engine::Template::Load("DevTools/Diagnostics");
    if (!source) throw std::runtime_error("cannot read content/DevTools/Diagnostics.json");
    Engine::Scene::Current().Load(source);
}

}  // namespace Velmora
