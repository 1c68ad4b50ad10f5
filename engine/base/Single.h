#pragma once
#include <cassert>

namespace Engine {

// Base of the engine's parts that exist once at a time: the application owns them, everybody finds them as
// `Scene::Current()`. Nothing of them outlives the application, so each test starts clean.
template <class T>
class Single {
public:
    static T& Current() {
        assert(_current && "there is no application");
        return static_cast<T&>(*_current);
    }
    static bool Exists() { return _current != nullptr; }

    Single(const Single&) = delete;
    Single& operator=(const Single&) = delete;

protected:
    Single() {
        assert(!_current && "there is one already");
        _current = this;
    }
    ~Single() { _current = nullptr; }

private:
    static inline Single* _current = nullptr;
};

}  // namespace Engine
