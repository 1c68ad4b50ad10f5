#pragma once
#include "engine/base/Namespaces.h"

namespace Engine {
class Camera;
class Graphic;
}  // namespace Engine

namespace Velmora::RendererExtensions {

bool IsVisibleFrom(const Graphic& renderer, const Camera& camera);  // whether or not something covers it

}  // namespace Velmora::RendererExtensions
