/*
 * Splits the body at its own first line, which serves as the boundary, and returns views of each
 * part's name, file name and data.
 */
#include "localserver/wire/Form.h"

#include <fmt/format.h>

namespace Server {

namespace {

std::string_view ParameterIn(std::string_view head, std::string_view name) {
    // The leading space keeps "name" from matching inside "filename".
    const std::string opening = fmt::format(" {}=\"", name);
    const std::size_t at = head.find(opening);
    if (at == head.npos) return {};
    head.remove_prefix(at + opening.size());
    return head.substr(0, head.find('"'));
}

}  // namespace

std::vector<FormPart> ReadForm(std::string_view body) {
    const std::string boundary = fmt::format("\r\n{}", body.substr(0, body.find("\r\n")));
    std::vector<FormPart> parts;
    for (std::size_t part = 0;;) {
        // The closing boundary starts like the others, so it ends the last part; no head follows
        // it, and the search runs out.
        const std::size_t headEnd = body.find("\r\n\r\n", part), end = body.find(boundary, headEnd);
        if (end == body.npos || end < headEnd + 4) return parts;
        const std::string_view head = body.substr(part, headEnd - part);
        parts.push_back(
            {ParameterIn(head, "name"), ParameterIn(head, "filename"), body.substr(headEnd + 4, end - headEnd - 4)});
        part = end;
    }
}

}  // namespace Server
