#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Owner.h"

#include <string>

namespace Tessane {

enum class SignInStatus {
    Success,
    AlreadyInProgress,
    SignInRequired,
    Cancelled,
    Failed,
    NotAuthenticated,
    NetworkError,
    InternalError
};
constexpr std::string_view NamesOf(SignInStatus) {
    return "Success AlreadyInProgress SignInRequired Cancelled Failed NotAuthenticated NetworkError InternalError";
}

// The phone's games account. A sign-in lasts over a restart.
class GamesService final : public Owner {
public:
    void Activate(bool writesDebugLog);  // with its default options, as the platform's social service

    void Authenticate(Callback<SignInStatus> onStatus);  // may show a prompt; answers in a later frame
    bool IsAuthenticated() const;
    std::string UserId() const;  // logs the player in at our server: not for the log
};

}  // namespace Tessane
