#pragma once
#include "framework/net/mirror/Primitive.h"

namespace Velmora::Bridge {

// When a player was last seen. It is a leaf, whose Value is the server's last word; that lags behind the list of
// online players, so the client adds marks of its own. Only Clear takes the time back.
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
