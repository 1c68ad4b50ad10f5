#pragma once
#include "engine/scene/Owner.h"

namespace Tessane {

// Loads what the first screens need, before the player logs in. The service may be missing.
class InitialAssetsPreloader {
public:
    virtual ~InitialAssetsPreloader() = default;

    virtual void PreloadAssets(Callback<> onFinish) = 0;  // asked at each start and reload; may call back at once
};

}  // namespace Tessane
