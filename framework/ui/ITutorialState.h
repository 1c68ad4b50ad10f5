#pragma once
#include "engine/base/Namespaces.h"

namespace Tessane {

// What the layers below the tutorial may know of it. The tutorial's manager registers itself under this type.
class ITutorialState {
public:
    virtual ~ITutorialState() = default;

    virtual bool IsAnyTutorialActive() const = 0;  // from a tutorial's start until it is stopped
};

bool IsAnyTutorialActive();  // false without the service or the framework, and nothing is logged

}  // namespace Tessane
