// The JSON objects that go to and fro. Whoever looks inside one includes <boost/json.hpp>.
#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

namespace boost::json {
class object;
}

namespace Server {

// Keeps its members in the order of their arrival, unless `erase` is used in place of `stable_erase`.
using Document = boost::json::object;

std::optional<Document> ParseDocument(std::string_view text);    // none unless it is a JSON object
std::optional<std::int64_t> ParseNumber(std::string_view text);  // none unless all of it is a whole number

// The client sends some ids as numbers and some as text; both count. 0 for anything else.
std::int64_t NumberIn(const Document& document, std::string_view key);
std::string_view TextIn(const Document& document, std::string_view key);  // empty unless it is a text

Document EmptyAnswerTo(const Document& request, std::int64_t now);  // "req_id" as sent, and "ts"

}  // namespace Server
