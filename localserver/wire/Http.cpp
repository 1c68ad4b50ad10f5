/*
 * Looks up form fields and reads files by the names that requests carry. A field is a view into
 * Body, so it lasts no longer than the request.
 */
#include "localserver/wire/Http.h"

#include "engine/base/Files.h"
#include "localserver/wire/Form.h"

#include <charconv>

namespace Server {

namespace {

std::string Unescape(std::string_view text) {
    std::string plain;
    while (!text.empty()) {
        unsigned char byte = 0;
        // Both digits must be hexadecimal: "%41" becomes "A", while "%4" and "%zz" stay as they
        // are.
        const bool isEscape = text[0] == '%' && text.size() >= 3 &&
                              std::from_chars(text.data() + 1, text.data() + 3, byte, 16).ptr == text.data() + 3;
        plain += isEscape ? static_cast<char>(byte) : text[0];
        text.remove_prefix(isEscape ? 3 : 1);
    }
    return plain;
}

}  // namespace

std::string_view HttpRequest::FormField(std::string_view name) const {
    for (const FormPart& part : ReadForm(Body))
        if (part.Name == name) return part.Data;
    return {};
}

HttpResponse NotFound() { return {404, "not found\n"}; }

std::optional<std::string> ReadServedFile(const std::filesystem::path& folder, std::string_view escapedName) {
    const std::string name = Unescape(escapedName);
    // Checked after unescaping, so "%2F" is refused like a plain slash. The explicit length lets
    // the zero byte count. ".." gets past this line but is no regular file.
    if (name.find_first_of(std::string_view("/\\\0", 3)) != name.npos) return std::nullopt;
    std::error_code error;
    return is_regular_file(folder / name, error) ? Engine::ReadWholeFile(folder / name) : std::nullopt;
}

}  // namespace Server
