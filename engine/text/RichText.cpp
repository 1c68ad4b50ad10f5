#include "engine/text/RichText.h"

#include "engine/text/Utf8.h"

#include <algorithm>
#include <map>

namespace Engine {

namespace {

struct TagKind {
    std::string_view Name;
    RichText::Style Style;
    bool HasValue;
};

constexpr TagKind TagKinds[] = {{"b", RichText::Style::Bold, false},
                                {"i", RichText::Style::Italic, false},
                                {"u", RichText::Style::Underlined, false},
                                {"color", RichText::Style::Colored, true},
                                {"link", RichText::Style::Link, true}};

std::string_view Unquoted(std::string_view value) {
    const bool isQuoted = value.size() >= 2 && value.starts_with('"') && value.ends_with('"');
    return isQuoted ? value.substr(1, value.size() - 2) : value;
}

class TagReader {
public:
    RichText Read(std::string_view text) && {
        while (!text.empty()) {
            const std::size_t end = text.front() == '<' ? text.find_first_of("<>", 1) : text.npos;
            if (end != text.npos && text[end] == '>' && TakeTag(text.substr(1, end - 1))) {
                text.remove_prefix(end + 1);
            } else {
                _result.Plain += text.front();
                text.remove_prefix(1);
            }
        }
        for (RichText::Span& span : _result.Spans) span.End = std::min(span.End, _result.Plain.size());
        return std::move(_result);
    }

private:
    // False when it is no tag.
    bool TakeTag(std::string_view tag) {
        if (tag == "lt") {
            _result.Plain += '<';
            return true;
        }
        const bool closes = tag.starts_with('/');
        if (closes) tag.remove_prefix(1);
        const std::size_t equals = tag.find('=');
        const bool hasValue = equals != tag.npos;
        const TagKind* kind = std::ranges::find(TagKinds, tag.substr(0, equals), &TagKind::Name);
        if (kind == std::end(TagKinds) || hasValue != (kind->HasValue && !closes)) return false;

        std::vector<std::size_t>& open = _openSpans[kind->Style];
        if (closes) {
            if (open.empty()) return false;
            _result.Spans[open.back()].End = _result.Plain.size();
            open.pop_back();
        } else {
            open.push_back(_result.Spans.size());
            const std::string value(hasValue ? Unquoted(tag.substr(equals + 1)) : "");
            _result.Spans.push_back({kind->Style, value, _result.Plain.size(), std::string::npos});
        }
        return true;
    }

    RichText _result;
    std::map<RichText::Style, std::vector<std::size_t>> _openSpans;
};

}  // namespace

RichText ReadTags(std::string_view text) { return TagReader().Read(ValidUtf8(text)); }

std::string EscapeTags(std::string_view text) {
    std::string escaped;
    for (const char byte : text) {
        if (byte == '<')
            escaped += "<lt>";
        else
            escaped += byte;
    }
    return escaped;
}

}  // namespace Engine
