// References that never dangle: once an object is destroyed, every Ref to it reads as missing.
#pragma once
#include <atomic>
#include <cstddef>
#include <type_traits>
#include <utility>

namespace Engine {

class Trackable;

// What the references to one object share. Objects and references are for the main thread; only dropping a
// reference is allowed anywhere, since callbacks travel through other threads.
struct Life {
    Trackable* Target = nullptr;  // null: destroyed, or not made yet
    std::atomic<int> Holders = 0;
    Life* Next = nullptr;  // an object has one more life for each reference that was given out before it was made

    static Life* Hold(Life* life) {
        if (life) ++life->Holders;
        return life;
    }
    static void Release(Life* life) {
        if (life && --life->Holders == 0) delete life;
    }
};

class Trackable {
public:
    Trackable() = default;
    Trackable(const Trackable&) = delete;
    Trackable& operator=(const Trackable&) = delete;
    ~Trackable() { EndLife(); }

    bool IsDestroyed() const { return _lives == &Ended; }
    void Adopt(Life* life);  // references that hold `life` point here from now on

protected:
    void EndLife();

private:
    template <class T>
    friend class Ref;
    Life* FirstLife() {
        if (!_lives) Adopt(new Life);
        return _lives;
    }
    static inline Life Ended{nullptr, 1, nullptr};
    Life* _lives = nullptr;
};

inline void Trackable::Adopt(Life* life) {
    if (IsDestroyed()) return;
    life->Target = this;
    life->Next = _lives;
    _lives = Life::Hold(life);
}

inline void Trackable::EndLife() {
    for (Life* life = std::exchange(_lives, &Ended); life && life != &Ended;) {
        Life* next = life->Next;
        life->Target = nullptr;
        Life::Release(std::exchange(life, next));
    }
}

// `part->Method()` on a missing part does nothing: it is called on a blank object that nobody sees.
// Test the reference only where the difference matters.
template <class T>
class Ref {
public:
    using Target = T;

    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : _life(Life::Hold(object ? object->FirstLife() : nullptr)) {}
    Ref(const Ref& other) : _life(Life::Hold(other._life)) {}
    Ref(Ref&& other) noexcept : _life(std::exchange(other._life, nullptr)) {}
    template <class Derived>
    Ref(const Ref<Derived>& other) : _life(Life::Hold(other._life)) {
        static_assert(std::is_base_of_v<T, Derived>);
    }
    ~Ref() { Life::Release(_life); }
    Ref& operator=(Ref other) noexcept {
        std::swap(_life, other._life);
        return *this;
    }

    T* Get() const { return _life ? static_cast<T*>(_life->Target) : nullptr; }
    explicit operator bool() const { return _life && _life->Target; }
    T* operator->() const {
        T* object = Get();
        return object ? object : T::template Blank<T>();
    }
    T& operator*() const { return *operator->(); }
    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }

    // For the template loader: a reference can be given out before its object is made.
    static Ref Ahead() {
        Ref ref;
        ref._life = Life::Hold(new Life);
        return ref;
    }
    void PointTo(Trackable& object) const { object.Adopt(_life); }
    template <class U>
    Ref<U> As() const {
        Ref<U> ref;
        ref._life = Life::Hold(_life);
        return ref;
    }

private:
    template <class U>
    friend class Ref;
    Life* _life = nullptr;
};

}  // namespace Engine
