#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Owner.h"

#include <string>

namespace Tessane {

enum class DependencyStatus { Available, Missing, Disabled, Outdated };
constexpr std::string_view NamesOf(DependencyStatus) { return "Available Missing Disabled Outdated"; }

// The mobile back-end, on which push messaging stands. It also brings the links by which the game was opened.
class MobileBackend final : public Owner {
public:
    // Checks on another thread whether the device has all that the back-end needs, and answers on the main thread.
    void CheckAndFixDependencies(Callback<DependencyStatus> onChecked);

    Event<const std::string& /*url; empty for a notice without a link*/> DynamicLinkReceived;

private:
    bool _hasStarted = false;
};

}  // namespace Tessane
