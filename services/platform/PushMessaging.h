#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Owner.h"

#include <string>

namespace Tessane {

// The service through which a server reaches this device. Use it only once the mobile back-end is available.
class PushMessaging final : public Owner {
public:
    void EnableTokenRegistration();

    Event<const std::string&> TokenReceived;  // some time later, and whenever it changes; a secret
};

}  // namespace Tessane
