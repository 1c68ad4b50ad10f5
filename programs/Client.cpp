// The game. Exit code 0: it was quit, or has played its frames; 1: it could not run; 2: it was started wrongly.
#include "engine/platform/CommandLine.h"
#include "engine/platform/MainLoop.h"
#include "engine/scene/Time.h"
#include "game/runtime/GameVersion.h"

#include <fmt/format.h>

using namespace Velmora;

namespace {

void Play(CommandLine line) {
    line.Options.Version = GameVersion::VersionString();
    Application application(line.Options);
    MainLoop loop(application);
    application.LoadScene();
    while (!application.HasQuit()) {
        if (Time::Frame() + 1 == line.Frames) application.Quit();
        loop.PlayFrame();
    }
}

}  // namespace

int main(int count, char** arguments) {
    const auto line = ParseCommandLine({arguments + 1, arguments + count});
    if (!line) {
        fmt::print(stderr, "{}", Usage);
        return 2;
    }
    try {
        Play(*line);
    } catch (const std::exception& error) {
        fmt::print(stderr, "Error: {}\n", error.what());
        return 1;
    }
}
