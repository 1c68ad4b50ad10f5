// For the files of this folder: the file that is being read now, and its values as JSON.
#pragma once
#include "engine/content/Template.h"

#include <boost/json.hpp>

namespace Engine {

// A Value is a JSON value, which other headers needn't know.
inline const boost::json::value& JsonOf(const Value& value) {
    return reinterpret_cast<const boost::json::value&>(value);
}
inline const Value* AsValue(const boost::json::value* value) { return reinterpret_cast<const Value*>(value); }

// While it lives, faults are told with this file's name.
class Reading {
public:
    explicit Reading(Template source);
    ~Reading();
    Reading(const Reading&) = delete;

    static Reading* Innermost();
    void ConnectReferences();  // runs what was put off with Fields::Afterwards

    // Takes the faults of what is being checked, in place of the console.
    static inline std::vector<std::string>* Faults = nullptr;

    const Template Source;
    SceneObject* Object = nullptr;  // whose components are being made

private:
    friend void Fault(const std::string& text);
    friend void Fields::Afterwards(std::function<void()> action);
    struct PutOff {
        SceneObject* Object;
        std::string_view Field;
        std::function<void()> Action;
    };

    Reading* _outer;
    Fields::Record _noOuterFields{nullptr};
    std::vector<PutOff> _putOff;
    std::string_view _putOffField;
};

}  // namespace Engine
