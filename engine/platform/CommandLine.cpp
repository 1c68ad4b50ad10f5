#include "engine/platform/CommandLine.h"

#include "engine/base/Files.h"

#include <charconv>
#include <fmt/format.h>

namespace Engine {

namespace {

constexpr int LargestSide = 16384;  // pixels; pixman counts to twice that
constexpr int LargestPort = 65535;

std::optional<int> ParseCount(std::string_view text) {
    int count = 0;
    const auto [end, error] = std::from_chars(text.begin(), text.end(), count);
    return error == std::errc() && end == text.end() && count > 0 ? std::optional(count) : std::nullopt;
}

std::optional<Vector2> ParseSize(std::string_view text) {
    const auto cross = text.find('x');
    if (cross == text.npos) return std::nullopt;
    const auto width = ParseCount(text.substr(0, cross)), height = ParseCount(text.substr(cross + 1));
    if (!width || !height || std::max(*width, *height) > LargestSide) return std::nullopt;
    return Vector2{static_cast<float>(*width), static_cast<float>(*height)};
}

bool IsProduct(const std::filesystem::path& name) {
    return !name.has_parent_path() && FileInside(ProjectFolder() / "content", name / "Product.json");
}

bool TakeOption(CommandLine& line, std::string_view option, std::string_view value) {
    if (option == "--data")
        line.Options.DataFolder = value;
    else if (option == "--picture")
        line.Picture = value;
    else if (option == "--frames" && ParseCount(value))
        line.Frames = ParseCount(value);
    else if (option == "--port" && ParseCount(value) && *ParseCount(value) <= LargestPort)
        line.Options.ServerPort = ParseCount(value);
    else if (option == "--size" && ParseSize(value))
        line.Options.WindowSize = *ParseSize(value);
    else
        return false;
    return !value.empty() && !value.starts_with("--");  // that would be the next option, after a forgotten value
}

}  // namespace

CommandLine ParseCommandLine(const std::vector<std::string_view>& arguments) {
    CommandLine line;
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const std::string_view argument = arguments[i];
        if (IsProduct(argument))
            line.Options.Product = argument;
        else if (!argument.starts_with("--"))
            throw UsageError(fmt::format("Unknown product: {}", argument));
        else if (++i == arguments.size() || !TakeOption(line, argument, arguments[i]))
            throw UsageError(fmt::format("Unknown option, or a wrong value for it: {}", argument));
    }
    if (!line.Picture.empty() && !line.Frames) throw UsageError("--picture needs --frames");
    line.Options.HasDisplay = !line.Frames;
    return line;
}

std::string Usage() { return ReadWholeFile(ProjectFolder() / "content/Usage.txt").value_or(""); }

}  // namespace Engine
