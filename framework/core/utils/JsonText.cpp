#include "framework/core/utils/JsonText.h"

#include "framework/core/utils/StringValidator.h"

#include <algorithm>
#include <boost/json/parse.hpp>
#include <boost/json/serialize.hpp>
#include <fmt/format.h>

namespace Tessane::Json {

void WriteText(std::string& json, std::string_view text) {
    const auto standsForItself = [](unsigned char byte) {
        return byte >= ' ' && byte <= '~' && byte != '"' && byte != '\\';
    };
    if (std::ranges::all_of(text, standsForItself))  // as all names and most values do
        ((json += '"') += text) += '"';
    else
        json += boost::json::serialize(boost::json::string_view(StringValidator::GetUTF8OnlyString(text)));
}

void WriteReal(std::string& json, double number) {
    const std::string digits = std::isfinite(number) ? fmt::to_string(number) : "null";
    json += digits;
    if (digits.find_first_not_of("-0123456789") == digits.npos) json += ".0";  // or it would come back a whole number
}

void WriteObject(std::string& json, const Object& object) {
    const auto write = [&]<class Held>(const Held& held) {
        if constexpr (std::same_as<Held, std::monostate>)
            json += "null";
        else
            Write(json, held);
    };
    std::visit(write, object.Value);
}

void WriteComma(std::string& json) {
    if (!json.ends_with('[') && !json.ends_with('{')) json += ',';
}

void WriteName(std::string& json, std::string_view name) {
    WriteComma(json);
    WriteText(json, name);
    json += ':';
}

void Parse(std::string_view json, const std::function<void(const Token&)>& use) { use(boost::json::parse(json)); }

bool IsNull(const Token& token) { return token.is_null(); }

LooseValue ReadLeaf(const Token& token) {
    if (token.is_bool()) return token.get_bool();
    if (token.is_int64()) return token.get_int64();
    if (token.is_uint64()) return token.get_uint64();
    if (token.is_double()) return token.get_double();
    if (token.is_string()) return std::string(token.get_string());
    return {};
}

void ReadItems(const Token& list, const std::function<void(const Token&)>& use) {
    for (const Token& item : list.as_array()) use(item);
}

void ReadMembers(const Token& object, const std::function<void(std::string_view, const Token&)>& use) {
    for (const auto& member : object.as_object()) use(member.key(), member.value());
}

}  // namespace Tessane::Json
