#pragma once
#include "engine/base/Namespaces.h"

namespace Velmora {

// What has become of a request. Most of those who ask want to know only whether it was accepted, and take a bool.
class Verdict {
public:
    Verdict(bool isAccepted) : _kind(isAccepted ? Kind::Accepted : Kind::Refused) {}

    // The answer was lost with its connection. As far as the client can tell, the server has not done what was asked.
    static Verdict Lost() { return Verdict(Kind::Lost); }
    bool IsLost() const { return _kind == Kind::Lost; }

    operator bool() const { return _kind == Kind::Accepted; }

private:
    enum class Kind { Refused, Accepted, Lost };
    explicit Verdict(Kind kind) : _kind(kind) {}

    Kind _kind;
};

}  // namespace Velmora
