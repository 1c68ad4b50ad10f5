// The leaves of the mirror. There are tens of thousands, so they have neither virtual functions nor listeners. A class
// derived from one may still have a Read or Clear of its own: an entity calls those of its member's exact class.
#pragma once
#include "framework/net/mirror/WriteJson.h"

namespace Tessane {

// What every piece of the tree knows. Each update has a higher number than the one before, and all that it carried
// bears that number, at every depth.
class MirrorNode {
public:
    bool Present() const { return _updateNumber != 0; }  // brought by an update, or set by the client
    int UpdateNumber() const { return _updateNumber; }   // of the last update that carried it; below 1 if none did
    bool CameWith(const MirrorNode& other) const { return _updateNumber > 0 && _updateNumber == other._updateNumber; }

protected:
    int NumberWhenSet() const { return Present() ? _updateNumber : -1; }

    int _updateNumber = 0;
};

// One value: a number, a flag, a text, an enumeration or a struct with Positions.
template <class T>
class Primitive : public MirrorNode {
public:
    T ValueOr(T absent) const { return Present() ? Value : absent; }

    // Tells nobody, not even the entity around it.
    void Set(T value) {
        Value = std::move(value);
        _updateNumber = NumberWhenSet();
    }
    void Clear() {
        Value = {};
        _updateNumber = 0;
    }
    void Read(const JsonView& json, int updateNumber) {
        json.To(Value);
        _updateNumber = updateNumber;
    }
    void Write(std::string& text) const { WriteJson(text, Value); }

    T Value{};  // for reading; Set changes it
};

// Remembers the value before the last Read or Set, also over a Clear.
template <class T>
class PrimitiveBuffered : public Primitive<T> {
public:
    void Set(T value) {
        Previous = this->Value;
        Primitive<T>::Set(std::move(value));
    }
    void Read(const JsonView& json, int updateNumber) {
        Previous = this->Value;
        Primitive<T>::Read(json, updateNumber);
    }

    T Previous{};
};

// Is cleared by each update of its entity that leaves it out. So only the entity knows whether anything has come.
template <class T>
class Plain : public Primitive<T> {
public:
    bool Present() const = delete;
    T ValueOr(T absent) const = delete;
};

}  // namespace Tessane
