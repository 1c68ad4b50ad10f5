/*
 * Loads the answers of the local services from the settings at one path, used for both registering
 * and loading.
 */
#include "services/platform/LocalPlatform.h"

#include "engine/content/Resources.h"
#include "services/platform/PlatformStore.h"

namespace Tessane {

namespace {

constexpr const char* Path = "Tessane/LocalPlatform";
const RegisteredSettings<LocalPlatform> registered{Path};

}  // namespace

std::shared_ptr<const LocalPlatform> LocalPlatform::Load() {
    const auto settings = Resources::Current().LoadSettings<LocalPlatform>(Path);
    return settings ? settings : std::make_shared<const LocalPlatform>();
}

LocalPlatform::LocalPlatform() {
    // The fields are filled before this body runs. "UserCancelled" passes as the name of a failure
    // reason, while a word such as "Later" is a fault.
    if (PurchaseAnswer != "Ask" && PurchaseAnswer != "Pay" && !ValueNamed<PurchaseFailureReason>(PurchaseAnswer))
        Fault("a purchase cannot be answered with " + PurchaseAnswer);
}

}  // namespace Tessane
