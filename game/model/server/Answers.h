// The server's small answers to single requests.
#pragma once
#include "framework/net/mirror/Entity.h"

#include <optional>

namespace Velmora::Bridge {

// The player that the server has logged in or created.
class Login : public Entity {
public:
    Primitive<std::int64_t> Id;
    Primitive<std::string> Token;  // for later logins; a secret

protected:
    void List(Members& members) override;
};

// The last answer of the server's console.
class Console : public Entity {
public:
    void ClearResponse();  // leaves it present, and empty

    Primitive<std::string> Response;
    Primitive<bool> Success;

protected:
    void List(Members& members) override;
};

// What is wrong with the name that was last asked about, as a text for the player.
class CheckName : public Primitive<std::string> {
public:
    bool IsLastNameAvailable() const { return Present() && Value.empty(); }
};

// The answer to linking a platform account.
class SetPlatformId : public Primitive<std::string> {
public:
    bool NeedConfirm() const { return Value == "need-confirm"; }
};

class FriendCodeStatus : public Primitive<std::string> {
public:
    bool IsCorrect() const { return Value == "ok"; }
    std::optional<std::string> Error() const;  // none if the code was correct, or if there is no answer yet
};

// What became of the last deep link.
class DeepLinkStatus : public Primitive<std::string> {
public:
    bool IsCorrect() const { return Value == "ok"; }
    bool IsUsed() const { return Value == "used"; }
    bool IsBeforeActivation() const { return Value == "before_activation"; }
    bool IsExpired() const { return Value == "expired"; }
};

class DeepLinkEnergy : public Primitive<std::int64_t> {};  // what a deep link gave; cleared by whoever shows it

}  // namespace Velmora::Bridge
