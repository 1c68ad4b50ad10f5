#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Velmora {

// Tells the waiting deep links whether the player is logged in: they are sent only then.
class DeepLinksManager : public Component {
private:
    void OnEnable() override;
};

}  // namespace Velmora
