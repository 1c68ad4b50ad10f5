// Small helpers to take any callable: a lambda or a member, with all arguments or with none.
#pragma once
#include <type_traits>
#include <utility>

namespace Engine {

template <class F>
struct FirstParameter : FirstParameter<decltype(&F::operator())> {};
template <class R, class C, class A, class... Rest>
struct FirstParameter<R (C::*)(A, Rest...)> {
    using Type = A;
};
template <class R, class C, class A, class... Rest>
struct FirstParameter<R (C::*)(A, Rest...) const> {
    using Type = A;
};

// The class of a lambda's first parameter.
template <class F>
using ParameterOf = std::remove_cvref_t<typename FirstParameter<F>::Type>;

// A handler may leave out arguments that it has no use for.
template <class F, class... Args>
void CallWithWhatItTakes(F& function, Args&&... args) {
    if constexpr (std::is_invocable_v<F&, Args...>)
        function(std::forward<Args>(args)...);
    else
        function();
}

// Gives a lambda back as it is. A member function becomes a call on `self`, whose type is the member's class or a base
// of it.
template <class Self, class F>
F Bind(Self*, F function) {
    return function;
}

template <class Self, class Class, class Result, class... Args>
auto Bind(Self* self, Result (Class::*method)(Args...)) {
    return
        [object = static_cast<Class*>(self), method](Args... args) { (object->*method)(std::forward<Args>(args)...); };
}

template <class Self, class Class, class Result, class... Args>
auto Bind(Self* self, Result (Class::*method)(Args...) const) {
    return
        [object = static_cast<Class*>(self), method](Args... args) { (object->*method)(std::forward<Args>(args)...); };
}

// Gives a variable another value until the end of the block.
template <class T>
class Temporarily {
public:
    Temporarily(T& place, T value) : _place(place), _before(std::exchange(place, value)) {}
    ~Temporarily() { _place = _before; }
    Temporarily(const Temporarily&) = delete;

private:
    T& _place;
    T _before;
};

}  // namespace Engine
