#include "localserver/wire/Http.h"

#include "engine/base/Files.h"

#include <charconv>
#include <fmt/format.h>

namespace Server {

namespace {

std::string Unescape(std::string_view text) {
    std::string plain;
    while (!text.empty()) {
        unsigned char byte = 0;
        const bool isEscape = text[0] == '%' && text.size() >= 3 &&
                              std::from_chars(text.data() + 1, text.data() + 3, byte, 16).ptr == text.data() + 3;
        plain += isEscape ? static_cast<char>(byte) : text[0];
        text.remove_prefix(isEscape ? 3 : 1);
    }
    return plain;
}

}  // namespace

std::string_view HttpRequest::FormField(std::string_view name) const {
    const std::string_view body = Body;
    const std::string boundary = fmt::format("\r\n{}", body.substr(0, body.find("\r\n")));
    for (std::size_t part = 0; part != body.npos;) {
        const std::size_t headEnd = body.find("\r\n\r\n", part), end = body.find(boundary, headEnd);
        if (end == body.npos || end < headEnd + 4) break;
        if (body.substr(part, headEnd - part).find(fmt::format(" name=\"{}\"", name)) != body.npos)
            return body.substr(headEnd + 4, end - headEnd - 4);
        part = end;
    }
    return {};
}

HttpResponse NotFound() { return {404, "not found\n"}; }

std::optional<std::string> ReadServedFile(const std::filesystem::path& folder, std::string_view escapedName) {
    const std::string name = Unescape(escapedName);
    if (name.find_first_of(std::string_view("/\\\0", 3)) != name.npos) return std::nullopt;
    std::error_code error;
    return is_regular_file(folder / name, error) ? Engine::ReadWholeFile(folder / name) : std::nullopt;
}

}  // namespace Server
