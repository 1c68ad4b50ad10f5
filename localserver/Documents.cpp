#include "localserver/Documents.h"

#include <boost/json.hpp>
#include <charconv>

namespace Server {

std::optional<Document> ParseDocument(std::string_view text) {
    boost::json::error_code error;
    boost::json::value value = boost::json::parse(text, error);
    if (!value.is_object()) return std::nullopt;
    return std::move(value.get_object());
}

std::optional<std::int64_t> ParseNumber(std::string_view text) {
    std::int64_t number = 0;
    const auto [end, error] = std::from_chars(text.begin(), text.end(), number);
    return error == std::errc() && end == text.end() ? std::optional(number) : std::nullopt;
}

std::int64_t NumberIn(const Document& document, std::string_view key) {
    const auto* value = document.if_contains(key);
    return value && value->is_int64() ? value->get_int64() : ParseNumber(TextIn(document, key)).value_or(0);
}

std::string_view TextIn(const Document& document, std::string_view key) {
    const auto* value = document.if_contains(key);
    return value && value->is_string() ? std::string_view(value->get_string()) : std::string_view();
}

Document EmptyAnswerTo(const Document& request, std::int64_t now) {
    Document answer;
    if (const auto* id = request.if_contains("req_id")) answer["req_id"] = *id;
    answer["ts"] = now;
    return answer;
}

}  // namespace Server
