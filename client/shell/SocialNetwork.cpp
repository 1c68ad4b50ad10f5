/*
 * Tells whether the player is logged in to Facebook, and whether the game account is connected to
 * it as well.
 */
#include "client/shell/SocialNetwork.h"

#include "game/model/Root.h"

namespace Velmora {

ServiceHandle<IFacebook> SocialNetwork::IfLoggedIn() {
    const auto facebook = GameServices::TryGetService<IFacebook>();
    return facebook && facebook->IsLoggedIn() ? facebook : ServiceHandle<IFacebook>();
}

bool SocialNetwork::IsLinkedAndLoggedIn() {
    // The model is read only after the login test has passed.
    return IfLoggedIn() && GameServices::Data()->Player.IsConnectedToFacebook();
}

}  // namespace Velmora
