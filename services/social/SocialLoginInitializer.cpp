/*
 * Builds the manager inside the component on waking and registers its address, so the component
 * has to outlive its use.
 */
#include "services/social/SocialLoginInitializer.h"

#include "engine/content/Registered.h"
#include "framework/core/ServiceLocator.h"

namespace Velmora {

static const Registered<SocialLoginInitializer> registered;

void SocialLoginInitializer::OnWake() { Services::Core()->AddService<ISocialLoginManager>(&_manager.emplace()); }

}  // namespace Velmora
