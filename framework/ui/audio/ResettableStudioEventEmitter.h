#pragma once
#include "engine/base/Namespaces.h"
#include "engine/sound/SoundEmitter.h"

#include <functional>

namespace Tessane {

// An emitter that tells when it has fallen silent.
class ResettableStudioEventEmitter : public SoundEmitter {
public:
    std::function<void()> OnStopPlayingOnce;  // called and forgotten in the first frame in which nothing plays

protected:
    void OnUpdate() override;
};

}  // namespace Tessane
