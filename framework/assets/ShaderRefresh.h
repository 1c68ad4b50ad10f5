// Binds the materials that come out of a bundle to the shaders of this program. A shader that the program lacks is an
// Info line, and the material stays as it is.
#pragma once
#include "engine/base/Namespaces.h"

namespace Engine {
class Material;
class SceneObject;
}  // namespace Engine

namespace Tessane::ShaderRefresh {

void RefreshShaders(Material& material);
void RefreshShaders(SceneObject& object);  // of all images here and below, inactive ones included

}  // namespace Tessane::ShaderRefresh
