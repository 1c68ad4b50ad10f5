// What a JsonView is to the parser behind it. For Document.cpp and Entity.cpp alone: including it takes seconds.
// Functions that walk through a document are flattened, or g++ 12 reads each result of the parser back from memory.
#pragma once
#include "framework/net/mirror/JsonView.h"

#include <bit>
#include <simdjson.h>

namespace Tessane {

struct JsonLibrary {
    static JsonView View(simdjson::dom::element value) {
        JsonView view;
        Fill(view, value);
        return view;
    }
    static void Fill(JsonView& view, simdjson::dom::element value) {
        using enum simdjson::dom::element_type;
        if (value.type() == INT64) [[likely]] {  // most values are, and a test is cheaper than the switch's jump
            view._value = value.get_int64().value_unsafe();
            return;
        }
        switch (value.type()) {
            default: view._value = std::monostate(); break;
            case BOOL: view._value = value.get_bool().value_unsafe(); break;
            case UINT64: view._value = value.get_uint64().value_unsafe(); break;
            case DOUBLE: view._value = value.get_double().value_unsafe(); break;
            case STRING: view._value = value.get_string().value_unsafe(); break;
            case ARRAY: view._value = std::bit_cast<JsonView::List>(value.get_array().value_unsafe()); break;
            case OBJECT: view._value = std::bit_cast<JsonView::Object>(value.get_object().value_unsafe()); break;
        }
    }
    static simdjson::dom::array Of(const JsonView::List& list) { return std::bit_cast<simdjson::dom::array>(list); }
    static simdjson::dom::object Of(const JsonView::Object& object) {
        return std::bit_cast<simdjson::dom::object>(object);
    }

    template <class Use>
    static void ForEachMember(const JsonView& view, Use use) {
        if (const auto* object = std::get_if<JsonView::Object>(&view._value))
            for (const auto [key, value] : Of(*object)) use(key, View(value));
    }
};

}  // namespace Tessane
