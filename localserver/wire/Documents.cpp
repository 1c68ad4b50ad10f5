/*
 * Reads, changes and combines JSON objects without failing on members that are missing or of the
 * wrong kind. The functions that read fall back to zero or to a shared empty value, while those
 * that change a member go through MemberAt and create or replace what doesn't fit. ReadDocument
 * alone turns unusable input into an exception.
 */
#include "localserver/wire/Documents.h"

#include "engine/base/Files.h"

#include <boost/json.hpp>
#include <charconv>

namespace Server {

namespace {

// `operator[]` may move all members even when it adds none.
boost::json::value& MemberAt(Document& document, std::string_view key) {
    // Looking first keeps references to other members valid as long as the key is present; adding
    // a new one may still move them.
    auto* value = document.if_contains(key);
    return value ? *value : document[key];
}

}  // namespace

std::optional<Document> ParseDocument(std::string_view text) {
    boost::json::error_code error;
    boost::json::value value = boost::json::parse(text, error);
    // After a syntax error the value is null, so this check covers that case too.
    if (!value.is_object()) return std::nullopt;
    return std::move(value.get_object());
}

std::optional<std::int64_t> ParseNumber(std::string_view text) {
    std::int64_t number = 0;
    const auto [end, error] = std::from_chars(text.begin(), text.end(), number);
    // "12a" stops before the end and a number too large sets the error, so both give none.
    return error == std::errc() && end == text.end() ? std::optional(number) : std::nullopt;
}

std::int64_t NumberIn(const Document& document, std::string_view key) {
    const auto* value = document.if_contains(key);
    // A fraction or a number beyond the signed range is neither int64 nor text, and so counts as
    // 0.
    return value && value->is_int64() ? value->get_int64() : ParseNumber(TextIn(document, key)).value_or(0);
}

std::string_view TextIn(const Document& document, std::string_view key) {
    const auto* value = document.if_contains(key);
    return value && value->is_string() ? std::string_view(value->get_string()) : std::string_view();
}

const Document& DocumentIn(const Document& document, std::string_view key) {
    static const Document none;
    const auto* value = document.if_contains(key);
    return value && value->is_object() ? value->get_object() : none;
}

const boost::json::array& ListIn(const Document& document, std::string_view key) {
    static const boost::json::array none;
    const auto* value = document.if_contains(key);
    return value && value->is_array() ? value->get_array() : none;
}

std::int64_t& NumberAt(Document& document, std::string_view key) {
    auto& value = MemberAt(document, key);
    // Text is not parsed here: "7" is replaced by 0, though NumberIn would read it as 7.
    return value.is_int64() ? value.get_int64() : value.emplace_int64();
}

Document& DocumentAt(Document& document, std::string_view key) { return DocumentOf(MemberAt(document, key)); }

Document& DocumentOf(boost::json::value& value) {
    return value.is_object() ? value.get_object() : value.emplace_object();
}

Document Only(const Document& document, std::initializer_list<std::string_view> keys) {
    Document part;
    for (const std::string_view key : keys)
        if (const auto* value = document.if_contains(key)) part[key] = *value;
    return part;
}

void Add(Document& document, const Document& members) {
    for (const auto& member : members) document[member.key()] = member.value();
}

// {"a":[1],"b":{"x":1}} merged with {"a":[2],"b":{"y":2}} gives {"a":[1,2],"b":{"x":1,"y":2}}. A
// missing member starts as null and so takes the new value whole.
void Merge(Document& document, const Document& members) {
    for (const auto& [key, value] : members) {
        auto& present = MemberAt(document, key);
        if (present.is_object() && value.is_object())
            Merge(present.get_object(), value.get_object());
        else if (present.is_array() && value.is_array())
            for (const auto& element : value.get_array()) present.get_array().push_back(element);
        else
            present = value;
    }
}

void EraseExpired(Document& entries, std::string_view endKey, std::int64_t now) {
    // An end equal to now has come, and an entry without a readable end counts as 0. Erasing
    // already yields the next entry, so only a kept one is stepped over.
    for (auto entry = entries.begin(); entry != entries.end();)
        entry = NumberIn(DocumentIn(entries, entry->key()), endKey) > now ? entry + 1 : entries.stable_erase(entry);
}

Document ReadDocument(const std::filesystem::path& file) {
    auto document = ParseDocument(Engine::ReadWholeFile(file).value_or(""));
    if (!document) throw std::runtime_error(file.string() + " is missing or no JSON object");
    return std::move(*document);
}

Document EmptyAnswerTo(const Document& request, std::int64_t now) {
    Document answer;
    if (const auto* id = request.if_contains("req_id")) answer["req_id"] = *id;
    answer["ts"] = now;
    return answer;
}

}  // namespace Server
