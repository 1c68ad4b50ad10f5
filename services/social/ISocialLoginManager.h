#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Callback.h"

#include <string>

namespace Tessane {

// Signs in to the platform's games service. Registered under this type, where there is one. Main thread only.
class ISocialLoginManager {
public:
    virtual ~ISocialLoginManager() = default;

    virtual std::string AuthorizedUserId() const = 0;  // empty until a sign-in has succeeded
    bool IsAuthorized() const { return !AuthorizedUserId().empty(); }
    virtual void Login(Callback<bool> onFinished) = 0;  // a sign-in that is running answers its last caller
};

}  // namespace Tessane
