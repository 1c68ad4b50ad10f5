#pragma once
#include "framework/assets/AssetImageLoaderTessane.h"

namespace Velmora {

// Shows a picture by its file id, given to Setup or as "_id" in the template; for id 0 the "_defaultImage", if any.
class AssetImageLoader final : public AssetImageLoaderTessane {};

}  // namespace Velmora
