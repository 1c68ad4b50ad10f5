/*
 * Reports the back-end as available after a check on another thread, then passes on the configured
 * link.
 */
#include "services/platform/MobileBackend.h"

#include "framework/core/threading/RunAside.h"
#include "services/platform/LocalPlatform.h"

namespace Tessane {

void MobileBackend::CheckAndFixDependencies(Callback<DependencyStatus> onChecked) {
    const auto check = [] { return DependencyStatus::Available; };
    RunAside("check the mobile back-end", check, Late([this, onChecked](DependencyStatus status) {
                 onChecked(status);
                 const std::string link = LocalPlatform::Load()->DynamicLink;
                 // The first answer sets the flag even if the link is empty, so later checks bring
                 // no link.
                 if (!std::exchange(_hasStarted, true) && !link.empty()) DynamicLinkReceived(link);
             }));
}

}  // namespace Tessane
