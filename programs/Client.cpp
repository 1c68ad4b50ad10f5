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
        std::fputs(fmt::format("{}\n{}", error.what(), Usage()).c_str(), stderr);  // fmt::print throws on a full disk
        return 2;
    } catch (const std::exception& error) {
        std::fputs(fmt::format("Error: {}\n", error.what()).c_str(), stderr);
        return 1;
    }
}
