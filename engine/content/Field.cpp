/*
 * Keeps track of the JSON that fields are being read from, and converts its values to the basic
 * types. The current Reading, the innermost Record and the object being filled are pointers shared
 * by the whole file; each is set for a scope and put back at its end, so nested reads have to end
 * in reverse order. Fault uses them to say where a problem lies and does not throw, so reading
 * goes on. Afterwards puts work off until ConnectReferences runs it.
 */
#include "engine/content/Field.h"

#include "engine/base/Console.h"
#include "engine/base/ParseColor.h"
#include "engine/content/Reading.h"

#include <fmt/format.h>

namespace Engine {

namespace json = boost::json;

namespace {

Reading* reading = nullptr;
Fields::Record* record = nullptr;
SceneObject* objectBeingFilled = nullptr;

void WrongKind(const Value& value, const char* wanted) { Fault(json::serialize(JsonOf(value)) + " is not " + wanted); }

}  // namespace

Reading::Reading(Template source) : Source(std::move(source)), _outer(std::exchange(reading, this)) {}

Reading::~Reading() { reading = _outer; }

Reading* Reading::Innermost() { return reading; }

void Reading::ConnectReferences() {
    for (std::size_t i = 0; i < _putOff.size(); ++i) {  // by index: an operation's argument may put off more
        // Moved out first, because an action that puts off more may make the list reallocate while
        // it runs.
        const PutOff next = std::move(_putOff[i]);
        // Brings back the object and field from when the action was put off, so that its faults
        // name the right place.
        Object = next.Object;
        _putOffField = next.Field;
        next.Action();
    }
}

void Fault(const std::string& text) {
    std::string line;
    if (reading) {
        const std::string_view field =
            reading->_putOffField.empty() ? Fields::Record::FieldBeingRead() : reading->_putOffField;
        for (const std::string& place :
             {reading->Source.Path(), reading->Object ? reading->Object->Path() : "", std::string(field)})
            if (!place.empty()) line += place + ": ";
    }
    // With a list set, faults are collected in it; otherwise they go to the console.
    if (Reading::Faults)
        Reading::Faults->push_back(line + text);
    else
        Console::Error(line + text);
}

namespace Fields {

// A null or unfit value still makes a Record, in which nothing is found. That shields defaults:
// structs built for them do not look up their fields in the JSON further out.
Record::Record(const Value* value) : _source(value), _outer(record) {
    if (value && JsonOf(*value).is_object()) {
        _wasAskedFor.resize(JsonOf(*value).get_object().size());
    } else if (value) {
        WrongKind(*value, "an object with fields");
        _source = nullptr;
    }
    // Set only now, so that the fault above still names the outer field whose value is unfit.
    record = this;
}

Record::~Record() {
    // Cleared so that the faults below are not blamed on the field read last.
    _field = {};
    for (std::size_t i = 0; i < _wasAskedFor.size(); ++i)
        if (!_wasAskedFor[i]) Fault("there is no field " + std::string(JsonOf(*_source).get_object().begin()[i].key()));
    record = _outer;
}

const Value* Record::Find(std::string_view name) {
    if (!record || !record->_source) return nullptr;
    // Cleared before the search, so a missing field does not leave the previous one's name behind.
    record->_field = {};
    const json::object& members = JsonOf(*record->_source).get_object();
    const auto found = members.find(name);
    if (found == members.end()) return nullptr;
    // Marks the member by its position, the same one the destructor uses to look up its key.
    record->_wasAskedFor[found - members.begin()] = true;
    record->_field = found->key();
    return AsValue(&found->value());
}

std::string_view Record::FieldBeingRead() { return record ? record->_field : std::string_view(); }

void Afterwards(std::function<void()> action) {
    // Remembers object and field as they are now, since both will have moved on by the time the
    // action runs. With no Reading there is nothing to wait for.
    if (reading)
        reading->_putOff.push_back({reading->Object, Record::FieldBeingRead(), std::move(action)});
    else
        action();
}

Component* MakeComponent(SceneObject& object, Component* (*make)(), const Value* fields) {
    // Both guards have to stand while make runs, because the component's fields look themselves up
    // during its construction. They undo themselves on return.
    const Record given(fields);
    const Temporarily filling(objectBeingFilled, &object);
    return make();
}

SceneObject* ObjectBeingFilled() { return objectBeingFilled; }

bool IsText(const Value& value) { return JsonOf(value).is_string(); }

bool IsNull(const Value& value) { return JsonOf(value).is_null(); }

std::vector<const Value*> Items(const Value* list) {
    if (!list) return {};
    // A lone 5 is treated like [5]. The pointers lead into the JSON, so they are good only while
    // it stands.
    if (!JsonOf(*list).is_array()) return {list};
    std::vector<const Value*> items;
    for (const json::value& item : JsonOf(*list).get_array()) items.push_back(AsValue(&item));
    return items;
}

std::vector<std::pair<std::string, const Value*>> Members(const Value& map) {
    std::vector<std::pair<std::string, const Value*>> members;
    if (const json::object* given = JsonOf(map).if_object()) {
        for (const auto& member : *given) members.emplace_back(member.key(), AsValue(&member.value()));
    } else {
        WrongKind(map, "an object");
    }
    return members;
}

std::int64_t Enumerator(const Value& value, std::string_view names) {
    // A number is taken as it is, without comparing it with the names. An unknown name is a fault
    // and gives 0.
    if (!IsText(value)) return Make<std::int64_t>(value);
    const auto known = ValueInList(names, JsonOf(value).get_string());
    if (!known) WrongKind(value, fmt::format("one of {:.200}", names).c_str());
    return known.value_or(0);
}

void LeftOut(const char* name) {
    if (Reading::Faults) Fault("nothing is given for " + std::string(name));  // at run time a missing part is harmless
}

}  // namespace Fields

void ReadValue(const Value& value, bool& target) {
    if (const bool* given = JsonOf(value).if_bool())
        target = *given;
    else
        WrongKind(value, "true or false");
}

void ReadValue(const Value& value, double& target) {
    // Takes whole numbers too: 3 becomes 3.0.
    if (JsonOf(value).is_number())
        target = JsonOf(value).to_number<double>();
    else
        WrongKind(value, "a number");
}

void ReadValue(const Value& value, std::int64_t& target) {
    if (const auto* given = JsonOf(value).if_int64())
        target = *given;
    else if (const auto* large = JsonOf(value).if_uint64())
        target = static_cast<std::int64_t>(*large);
    else
        WrongKind(value, "a whole number");
}

void ReadValue(const Value& value, std::string& target) {
    if (const auto* given = JsonOf(value).if_string())
        target = *given;
    else
        WrongKind(value, "a text");
}

void ReadValue(const Value& value, Vector2& target) {
    const json::array* numbers = JsonOf(value).if_array();
    if (!numbers || numbers->size() < 2 || numbers->size() > 3) return WrongKind(value, "[x, y]");
    // Each number is read by itself, so a wrong one reports its own fault and becomes 0 while the
    // other is kept.
    target = {Fields::Make<float>(*AsValue(&(*numbers)[0])), Fields::Make<float>(*AsValue(&(*numbers)[1]))};
}

void ReadValue(const Value& value, Color& target) {
    // Anything but a text skips the parser and ends in the same fault as a text that is no colour.
    if (const auto color = Fields::IsText(value) ? ParseColor(JsonOf(value).get_string()) : std::nullopt)
        target = *color;
    else
        WrongKind(value, "a colour like #ffcc00");
}

}  // namespace Engine
