// Designer fields: members that take their value from the template.
//
//     Ref<Slots> _slots = Field("_slots");                 a part of the same template, by its object's name
//     Ref<MultiSwitch> _new = Field("_new", Optional);     a template need not have one
//     Ref<Label> _label = Field("_label", SameObject);     unless the template names another
//     int _limit = Field("_limit", 10);                    with a default
//     std::vector<Reward> _rewards = Field("_rewards");    Reward is a struct with fields of its own
//     std::shared_ptr<const Rules> _rules = Field("_rules");   a settings file, by its path
//
// That line is all there is to declare. A component made by code gets the defaults.
//
// How it works: while a component or a struct is constructed, a Record says which piece of JSON it is made from, and
// each Field looks its name up in the innermost Record. Main thread only.
#pragma once
#include "engine/base/Geometry.h"
#include "engine/base/Names.h"
#include "engine/scene/Event.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace Engine {

class Component;
class SceneObject;
struct Value;  // a value in a template

// A type as a value. Works for types that are only declared.
using TypeKey = const void*;
template <class T>
inline constexpr char TypeTag = 0;
template <class T>
constexpr TypeKey KeyOfType() {
    return &TypeTag<T>;
}

// Adds a kind of value: overload this beside the type.
void ReadValue(const Value& value, bool& target);
void ReadValue(const Value& value, double& target);
void ReadValue(const Value& value, std::int64_t& target);
void ReadValue(const Value& value, std::string& target);
void ReadValue(const Value& value, Vector2& target);  // [x, y]; a third number is dropped
void ReadValue(const Value& value, Color& target);    // "#rrggbb" or "#rrggbbaa"

// Tells what is wrong with the file that is being read. File, object and field are put in front.
void Fault(const std::string& text);

// For those who add a kind of value.
namespace Fields {

bool IsText(const Value& value);
bool IsNull(const Value& value);
std::vector<const Value*> Items(const Value* list);  // a single one needs no brackets
std::vector<std::pair<std::string, const Value*>> Members(const Value& map);
void Afterwards(std::function<void()> action);  // once the whole copy stands and the references so far are connected

class Record {  // while it lives, fields are looked for in this value
public:
    explicit Record(const Value* value);
    ~Record();  // what no field has asked for is a fault
    Record(const Record&) = delete;

    static const Value* Find(std::string_view name);  // null when the template leaves it out
    static std::string_view FieldBeingRead();

private:
    const Value* _source;
    Record* _outer;
    std::vector<bool> _wasAskedFor;
    std::string_view _field;
};

std::int64_t Enumerator(const Value& value, std::string_view names);
enum class Part { Required, MayLack };
Ref<Trackable> Reference(const Value& name, TypeKey type, Part part = Part::Required);
Ref<Trackable> OnSameObject(TypeKey type);
void LeftOut(const char* name);
std::shared_ptr<const Wiring> Wire(const Value& operations, TypeKey argumentType);
Component* MakeComponent(SceneObject& object, Component* (*make)(), const Value* fields);
SceneObject* ObjectBeingFilled();

using SettingsReader = std::shared_ptr<const void> (*)(const Value&);
std::shared_ptr<const void> SettingsNamed(const Value& path, TypeKey type, SettingsReader read);

template <class T, template <class...> class Template>
constexpr bool IsA = false;
template <template <class...> class Template, class... Args>
constexpr bool IsA<Template<Args...>, Template> = true;

template <class... Args>
constexpr TypeKey LastArgumentOf(const Event<Args...>*) {
    TypeKey last = nullptr;
    ((last = KeyOfType<std::remove_cvref_t<Args>>()), ...);
    return last;
}

template <class T>
T Make(const Value& value);

template <class T>
std::shared_ptr<const void> MakeShared(const Value& value) {
    return std::make_shared<const T>(Make<T>(value));
}

template <class T>
T Make(const Value& value) {
    if constexpr (requires(T target) { ReadValue(value, target); }) {
        T target{};
        ReadValue(value, target);
        return target;
    } else if constexpr (NamedEnum<T>) {
        return static_cast<T>(Enumerator(value, NamesOf(T{})));
    } else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
        const auto number = Make<std::int64_t>(value);
        if (static_cast<std::int64_t>(static_cast<T>(number)) != number)
            Fault(std::to_string(number) + " does not fit");
        return static_cast<T>(number);
    } else if constexpr (std::is_floating_point_v<T>) {
        return static_cast<T>(Make<double>(value));
    } else if constexpr (IsA<T, Ref>) {
        return Reference(value, KeyOfType<typename T::Target>()).template As<typename T::Target>();
    } else if constexpr (IsA<T, Event>) {
        T event;
        event.Wired = Wire(value, LastArgumentOf(&event));
        return event;
    } else if constexpr (IsA<T, std::optional>) {
        return IsNull(value) ? T() : T(Make<typename T::value_type>(value));
    } else if constexpr (IsA<T, std::shared_ptr>) {
        using Settings = std::remove_const_t<typename T::element_type>;
        return std::static_pointer_cast<const Settings>(
            SettingsNamed(value, KeyOfType<Settings>(), &MakeShared<Settings>));
    } else if constexpr (IsA<T, std::vector>) {
        T list;
        for (const Value* item : Items(&value)) list.push_back(Make<typename T::value_type>(*item));
        return list;
    } else if constexpr (IsA<T, std::map>) {
        T map;
        for (const auto& [key, item] : Members(value)) map.emplace(key, Make<typename T::mapped_type>(*item));
        return map;
    } else {
        const Record record(&value);
        return T();
    }
}

}  // namespace Fields

struct NoDefault {};
// What a reference is when the template leaves it out; without one of these that is a fault.
inline constexpr struct OptionalTag {
} Optional;  // missing; also when it names an object that has no such component
inline constexpr struct SameObjectTag {
} SameObject;  // the component of that class on the same object

template <class Default = NoDefault>
class Field {
public:
    explicit Field(const char* name) : _name(name) {}
    Field(const char* name, Default fallback) : _name(name), _fallback(fallback) {}

    template <class T>
    operator T() const {
        return As<T>();
    }

    // A std::optional would take a Field for its own value, so write `Field("_from").As<std::optional<float>>()`.
    template <class T>
    T As() const {
        if (const Value* value = Fields::Record::Find(_name)) {
            if constexpr (Fields::IsA<T, Ref> && std::is_same_v<Default, OptionalTag>) {
                using Target = typename T::Target;
                return Fields::Reference(*value, KeyOfType<Target>(), Fields::Part::MayLack).template As<Target>();
            } else {
                return Fields::Make<T>(*value);
            }
        }
        const Fields::Record nothing(nullptr);
        if constexpr (std::is_same_v<Default, SameObjectTag>) {
            return Fields::OnSameObject(KeyOfType<typename T::Target>()).template As<typename T::Target>();
        } else if constexpr (std::is_same_v<Default, NoDefault> || std::is_same_v<Default, OptionalTag>) {
            if (Fields::IsA<T, Ref> && std::is_same_v<Default, NoDefault>) Fields::LeftOut(_name);
            return T();
        } else {
            return T(_fallback);
        }
    }

private:
    const char* _name;
    Default _fallback{};
};
Field(const char*)->Field<NoDefault>;

}  // namespace Engine
