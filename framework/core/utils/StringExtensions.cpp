#include "framework/core/utils/StringExtensions.h"

#include "engine/base/Console.h"
#include "framework/core/utils/Converter.h"

#include <algorithm>
#include <fmt/format.h>

namespace Tessane::StringExtensions {

namespace {

// `place` is what stands between the braces.
bool AppendPlace(std::string& result, std::string_view place, const std::vector<std::string>& args) {
    if (place.find_first_of("0123456789") != 0 || place.find('{') != place.npos) return false;
    place = place.substr(0, place.find(':'));
    const std::size_t comma = place.find(',');
    const auto index = Converter::FromText<std::size_t>(place.substr(0, comma));
    const auto width = Converter::FromText<std::int16_t>(comma == place.npos ? "0" : place.substr(comma + 1));
    if (!index || *index >= args.size() || !width) return false;

    const std::string& text = args[*index];
    const auto characters = std::ranges::count_if(text, [](char c) { return (c & 0xC0) != 0x80; });
    const std::string padding(std::max<std::ptrdiff_t>(std::abs(*width) - characters, 0), ' ');
    result += *width < 0 ? text + padding : padding + text;
    return true;
}

// Gives what is left of the format from its first fault on: nothing when all went well.
std::string_view Fill(std::string& result, std::string_view format, const std::vector<std::string>& args) {
    while (!format.empty()) {
        std::size_t length = 1;
        if (format.starts_with("{{") || format.starts_with("}}")) {
            result += format.front();
            length = 2;
        } else if (format.front() == '{') {
            const std::size_t end = format.find('}');
            if (end == format.npos || !AppendPlace(result, format.substr(1, end - 1), args)) break;
            length = end + 1;
        } else if (format.front() == '}') {
            break;
        } else {
            result += format.front();
        }
        format.remove_prefix(length);
    }
    return format;
}

}  // namespace

std::vector<std::string> SplitByNewLine(std::string_view text) {
    std::vector<std::string> lines;
    if (text.empty()) return lines;
    for (std::size_t end; (end = text.find_first_of("\r\n")) != text.npos;) {
        lines.emplace_back(text.substr(0, end));
        text.remove_prefix(end + (text.substr(end, 2) == "\r\n" ? 2 : 1));
    }
    lines.emplace_back(text);
    return lines;
}

std::string ToUnderscore(std::string_view camelCase) {
    std::string result;
    for (const char c : camelCase) {
        const bool isCapital = c >= 'A' && c <= 'Z';
        if (isCapital && !result.empty()) result += '_';
        result += isCapital ? static_cast<char>(c - 'A' + 'a') : c;
    }
    return result;
}

std::optional<std::string> TryFormat(std::string_view format, const std::vector<std::string>& args) {
    std::string result;
    if (!Fill(result, format, args).empty()) return std::nullopt;
    return result;
}

std::string SafeFormat(std::string_view format, const std::vector<std::string>& args) {
    std::string result;
    const std::string_view rest = Fill(result, format, args);
    if (rest.empty()) return result;
    return fmt::format("{0} => {1}\n\nstacktrace:{2}\n\n msg:{3} args:{4}", "FormatError",
                       fmt::format("the format cannot be filled from \"{}\" on", rest), CurrentStackTrace(), format,
                       fmt::join(args, ","));
}

}  // namespace Tessane::StringExtensions
