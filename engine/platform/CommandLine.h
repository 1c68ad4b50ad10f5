// What the game's program is told when it is started.
#pragma once
#include "engine/platform/Application.h"

#include <stdexcept>

namespace Engine {

struct CommandLine {
    ApplicationOptions Options;
    std::optional<int> Frames;      // plays that many without a display, and ends
    std::filesystem::path Picture;  // where the last of them is saved, if anywhere
};

struct UsageError : std::runtime_error {
    using runtime_error::runtime_error;
};

// `arguments` are those after the program's name. Throws a UsageError when one is unknown or makes no sense.
CommandLine ParseCommandLine(const std::vector<std::string_view>& arguments);

std::string Usage();  // content/Usage.txt, which ./run shows too

}  // namespace Engine
