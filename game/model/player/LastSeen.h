#pragma once
#include "framework/net/mirror/Primitive.h"

namespace Velmora::Bridge {

// When a player was last seen. Value is what the server has sent last. It lags behind the list of online players, so
// the client adds marks of its own. The time never goes back, except by Clear.
class LastSeen : public Primitive<std::int64_t> {
public:
    std::int64_t Timestamp() const { return Value > _latest ? Value : _latest; }  // 0 if never
    bool IsOnline(std::int64_t now, std::int64_t delaySeconds) const {
        return now - delaySeconds < Timestamp() && Timestamp() < now + delaySeconds;
    }
    void Mark(std::int64_t timestamp) {
        if (timestamp > _latest) _latest = timestamp;
    }

    void Read(const JsonView& json, int updateNumber) {
        Mark(Value);
        Primitive::Read(json, updateNumber);
    }
    void Clear() { *this = {}; }

private:
    std::int64_t _latest = 0;  // of the marks and the earlier values
};

}  // namespace Velmora::Bridge
