#pragma once
#include "framework/core/TessaneInitializer.h"

namespace Velmora {

// The first component of each product's scene: the game begins here.
class TessaneInitialization final : public TessaneInitializer {
protected:
    std::string GameVersion() const override;
    void OnStart() override;
};

}  // namespace Velmora
