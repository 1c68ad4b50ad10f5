#pragma once
#include "engine/base/Namespaces.h"

#include <mutex>
#include <utility>

namespace Tessane {

// An object that can only be reached under its lock. The lock is re-entrant. Keep what runs under it short, and free of
// locks that another thread might hold while it waits for this one.
template <class T>
class LockedObject {
public:
    LockedObject() = default;
    explicit LockedObject(T object) : _object(std::move(object)) {}

    // Gives what `use` gives, as a copy: a reference would outlive the lock.
    auto Get(auto&& use) {
        const std::lock_guard lock(_mutex);
        return use(_object);
    }
    auto Get(auto&& use) const {
        const std::lock_guard lock(_mutex);
        return use(_object);
    }

    void Invoke(auto&& action) { Get(action); }
    void Invoke(auto&& action) const { Get(action); }

private:
    mutable std::recursive_mutex _mutex;
    T _object{};
};

}  // namespace Tessane
