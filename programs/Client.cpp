// The game. Exit code 0: it was quit, or has played its frames; 1: it failed; 2: it was started wrongly.
#include "devtools/Diagnostics.h"
#include "engine/platform/CommandLine.h"
#include "engine/platform/MainLoop.h"
#include "engine/scene/Time.h"
#include "game/runtime/GameVersion.h"

#include <fmt/format.h>

using namespace Velmora;

namespace {

bool Play(CommandLine line) {
    line.Options.Version = GameVersion::VersionString();
    Application application(line.Options);
    MainLoop loop(application);
    application.LoadScene();
    LoadDiagnostics();
    while (!application.HasQuit() && Time::Frame() != line.Frames) loop.PlayFrame();
    return line.Picture.empty() || SavePng(Window::Current().Capture(), line.Picture);
}

}  // namespace

int main(int count, char** arguments) {
    try {
        return Play(ParseCommandLine({arguments + 1, arguments + count})) ? 0 : 1;
    } catch (const UsageError& error) {
        fmt::print(stderr, "{}\n{}", error.what(), Usage());
        return 2;
    } catch (const std::exception& error) {
        fmt::print(stderr, "Error: {}\n", error.what());
        return 1;
    }
}
