#pragma once
#include "engine/scene/Component.h"
#include "services/social/SocialLoginManager.h"

#include <optional>

namespace Velmora {

// Gives the scene its ISocialLoginManager.
class SocialLoginInitializer : public Component {
private:
    void OnWake() override;

    std::optional<SocialLoginManager> _manager;
};

}  // namespace Velmora
