// What the game's program is told when it is started.
#pragma once
#include "engine/platform/Application.h"

namespace Engine {

struct CommandLine {
    ApplicationOptions Options;
    std::optional<int> Frames;      // plays so many without a display, and ends
    std::filesystem::path Picture;  // where the last of them is saved, if anywhere
};

// `arguments` are those after the program's name. None when one is unknown or its value makes no sense.
std::optional<CommandLine> ParseCommandLine(const std::vector<std::string_view>& arguments);

inline constexpr std::string_view Usage = R"(Usage: ./run [--developer] [velmora | kestrow] [OPTION...]
  --developer     build and start the developer build
  --data FOLDER   keep files, logs and preferences there; it is closed to other users
  --size WxH      the window's size in pixels, such as 450x800
  --port N        reach the game's server at this port
  --frames N      play N frames without a display, then end
  --picture FILE  with --frames: save the last frame as a PNG file
)";

}  // namespace Engine
