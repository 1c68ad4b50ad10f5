// The JSON objects that go to and fro. Whoever looks inside one includes <boost/json.hpp>.
#pragma once
#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace boost::json {
class array;
class object;
class value;
}  // namespace boost::json

namespace Server {

// Keeps its members in the order of their arrival, unless `erase` is used in place of `stable_erase`.
using Document = boost::json::object;

std::optional<Document> ParseDocument(std::string_view text);    // none unless it is a JSON object
std::optional<std::int64_t> ParseNumber(std::string_view text);  // none unless all of it is a whole number

// The client sends some ids as numbers and some as text; both count. 0 for anything else.
std::int64_t NumberIn(const Document& document, std::string_view key);
std::string_view TextIn(const Document& document, std::string_view key);           // empty unless it is a text
const Document& DocumentIn(const Document& document, std::string_view key);        // empty unless it is an object
const boost::json::array& ListIn(const Document& document, std::string_view key);  // empty unless it is a list

// To change a member in place. One that is missing, or of another kind, becomes 0 or empty.
std::int64_t& NumberAt(Document& document, std::string_view key);
Document& DocumentAt(Document& document, std::string_view key);
Document& DocumentOf(boost::json::value& value);  // the same with the value itself

inline std::string Key(std::int64_t id) { return std::to_string(id); }
inline std::int64_t IdOf(std::string_view key) { return ParseNumber(key).value_or(0); }

Document Only(const Document& document, std::initializer_list<std::string_view> keys);  // those that it has
void Add(Document& document, const Document& members);    // each in place of one with its key
void Merge(Document& document, const Document& members);  // the same, but objects are merged and lists joined
void EraseExpired(Document& entries, std::string_view endKey, std::int64_t now);  // those whose end has come

Document ReadDocument(const std::filesystem::path& file);  // throws std::runtime_error

Document EmptyAnswerTo(const Document& request, std::int64_t now);  // "req_id" as sent, and "ts"

}  // namespace Server
