#pragma once
#include "client/shell/GameServices.h"
#include "services/social/IFacebook.h"

namespace Velmora {

namespace SocialNetwork {

ServiceHandle<IFacebook> IfLoggedIn();  // missing without the service, and while nobody is logged in there
bool IsLinkedAndLoggedIn();

}  // namespace SocialNetwork

}  // namespace Velmora
