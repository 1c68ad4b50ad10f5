/*
 * Hands the push token from LocalPlatform to the TokenReceived event one real second later; an
 * empty token schedules nothing.
 */
#include "services/platform/PushMessaging.h"

#include "services/platform/LocalPlatform.h"

namespace Tessane {

void PushMessaging::EnableTokenRegistration() {
    const std::string token = LocalPlatform::Load()->PushToken;
    if (!token.empty()) Run(AfterRealSeconds(1, [this, token] { TokenReceived(token); }));
}

}  // namespace Tessane
