#include "engine/platform/Application.h"

#include "engine/base/Files.h"

namespace Engine {

namespace {

std::vector<std::filesystem::path> ContentFolders(const ApplicationOptions& options) {
    auto folders = options.ExtraContent;
    folders.push_back(ProjectFolder() / "content" / options.Product);
    folders.push_back(ProjectFolder() / "content");
    return folders;
}

}  // namespace

Application::Application(ApplicationOptions options)
    : _options(std::move(options)), _resources(ContentFolders(_options)), _package({ProjectFolder() / "content"}) {
    _scene.Root().Placement.Size = DesignSize;
}

Application::~Application() { _scene.Clear(); }

void Application::Step(double seconds) {
    _scene.BeginFrame(seconds);
    _scene.Update();
    _display.Compose(_scene.Root());
    _scene.EndFrame();
}

}  // namespace Engine
