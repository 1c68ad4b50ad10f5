// Makes a component class known to templates, with the operations that templates may call. In its .cpp file:
//
//     static const Registered<GiftsPanel> registered{{"CollectAll", &GiftsPanel::CollectAll}};
//
// Templates know it by its name without namespaces. Where two classes share that, one takes another name or none:
//
//     static const Registered<Tessane::Button> registered{"TessaneButton"};
//     static const Registered<Tessane::GamePanel> registered{Unnamed, {{"Close", &GamePanel::Close}}};
//
// A class must be registered for a field to refer to it. Its operations hold for the derived classes too.
#pragma once
#include "engine/scene/Component.h"

#include <initializer_list>

namespace Engine {

struct Operation {
    template <class T, class Result>
    Operation(const char* name, Result (T::*method)())
        : Name(name),
          Fits(&Is<T>),
          Call([method](Component& target, const void*) { (dynamic_cast<T&>(target).*method)(); }) {}

    template <class T, class Result, class Argument>
    Operation(const char* name, Result (T::*method)(Argument)) : Name(name), Fits(&Is<T>) {
        using Plain = std::remove_cvref_t<Argument>;
        ArgumentType = KeyOfType<Plain>();
        if constexpr (std::is_default_constructible_v<Plain>) Read = &Fields::MakeShared<Plain>;
        Call = [method](Component& target, const void* argument) {
            (dynamic_cast<T&>(target).*method)(*static_cast<const Plain*>(argument));
        };
    }

    template <class T>
    static bool Is(const Component& component) {
        return dynamic_cast<const T*>(&component);
    }

    std::string Name;
    bool (*Fits)(const Component&);
    TypeKey ArgumentType = nullptr;
    std::shared_ptr<const void> (*Read)(const Value&) = nullptr;  // null: only events can bring the argument
    std::function<void(Component&, const void* argument)> Call;
};

struct BoundOperation {
    Ref<Component> Target;
    const Operation* What = nullptr;  // null: there is none
};
BoundOperation FindOperation(const SceneObject& object, std::string_view name);  // on the first component that has it

struct ComponentClass {
    std::string Name;
    Component* (*Make)();  // null for an abstract class
    bool (*Fits)(const Component&);
};

// A name that is taken is an Error, and stays with the first class.
void Register(TypeKey type, ComponentClass componentClass, std::initializer_list<Operation> operations);
const std::vector<std::string>& RegistrationFaults();
const ComponentClass* FindComponentClass(std::string_view name);

inline constexpr const char* Unnamed = "";

template <class T>
struct Registered {
    Registered(std::initializer_list<Operation> operations = {})
        : Registered(ShortNameOf(typeid(T)).c_str(), operations) {}
    Registered(const char* name, std::initializer_list<Operation> operations = {}) {
        Component* (*make)() = nullptr;
        if constexpr (!std::is_abstract_v<T>) make = []() -> Component* { return new T; };
        Register(KeyOfType<T>(), {name, make, &Operation::Is<T>}, operations);
    }
};

}  // namespace Engine
