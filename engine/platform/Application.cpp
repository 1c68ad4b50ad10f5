#include "engine/platform/Application.h"

#include "engine/base/Console.h"
#include "engine/base/Files.h"

#include <SDL_clipboard.h>
#include <SDL_error.h>
#include <SDL_filesystem.h>
#include <SDL_misc.h>

namespace Engine {

namespace fs = std::filesystem;

namespace {

const RegisteredSettings<Product> registered{"Product"};

fs::path PackedFolder() { return ProgramFolder() / "package"; }  // filled by pack_bundles

std::vector<fs::path> PackageFolders(const ApplicationOptions& options) {
    auto folders = options.ExtraContent;
    folders.push_back(ProjectFolder() / "content");
    folders.push_back(PackedFolder());
    return folders;
}

std::vector<fs::path> ContentFolders(const ApplicationOptions& options) {
    auto folders = options.ExtraContent;
    folders.push_back(ProjectFolder() / "content" / options.Product);
    folders.push_back(ProjectFolder() / "content");
    folders.push_back(PackedFolder());
    return folders;
}

Product LoadProduct(Resources& resources, const std::string& folder) {
    const auto product = resources.LoadSettings<Product>("Product");
    if (!product || product->Name.empty()) throw std::runtime_error("cannot read content/" + folder + "/Product.json");
    return *product;
}

// SDL hands over texts that the caller must free.
std::string TakeText(char* text) {
    const std::unique_ptr<char, decltype(&SDL_free)> owned(text, SDL_free);
    return text ? text : "";
}

fs::path MakeDataFolder(fs::path folder, const Product& product) {
    if (folder.empty()) folder = TakeText(SDL_GetPrefPath("", product.Name.c_str()));
    if (folder.empty()) throw std::runtime_error(std::string("there is no data folder: ") + SDL_GetError());
    MakePrivateFolder(folder);
    // In a folder like /tmp, others could put files of theirs in the place of the game's.
    if ((fs::status(folder).permissions() & fs::perms::sticky_bit) != fs::perms::none)
        throw std::runtime_error(folder.string() + " is shared by all users and cannot be the data folder");
    return fs::canonical(folder);
}

}  // namespace

Application::Application(ApplicationOptions options)
    : ServerPort(options.ServerPort),
      _options(std::move(options)),
      _resources(ContentFolders(_options)),
      _product(LoadProduct(_resources, _options.Product)),
      _dataFolder(MakeDataFolder(_options.DataFolder, _product)),
      _dataFolderLock(_dataFolder),
      _preferences(_dataFolder),
      _device(_preferences),
      _package(PackageFolders(_options)),
      _mixer(_options.HasDisplay),
      _window(_scene.Root(), _options.WindowSize, _options.HasDisplay) {
    _window.SetTitle(ProductName() + " " + Version());
    if (_product.Icon && _product.Icon->Drawing()) _window.SetIcon(*_product.Icon->Drawing());
    OpenUrl = [this](const std::string& address) { return HasDisplay() && SDL_OpenURL(address.c_str()) == 0; };
}

Application::~Application() {
    TellQuitting();
    _scene.Clear();
}

void Application::LoadScene() {
    const Template source = Template::Load(_product.Scene);
    if (!source) throw std::runtime_error("cannot read the scene \"" + _product.Scene + "\" of " + _product.Name);
    _scene.Load(source);
    _preferences.LogReadingFault();  // the scene has opened the log
}

void Application::Step(double seconds) {
    if (_hasQuit) return;
    if (_isPaused && _shouldPause) {
        _pausedSeconds += seconds;
        TellWindowNotices();
    } else {
        RunFrame(seconds);
    }
    if (_shouldQuit) TellQuitting();
}

void Application::RunFrame(double seconds) {
    _scene.BeginFrame(seconds, std::exchange(_pausedSeconds, 0));
    _window.FollowSize();
    TellWindowNotices();
    _input.Deliver();
    _scene.Update();
    _display.Compose(_scene.Root());
    _window.Present();
    _scene.EndFrame();
}

void Application::TellWindowNotices() {
    if (std::exchange(_hasFocus, _shouldHaveFocus) != _shouldHaveFocus) _scene.TellFocus(_hasFocus);
    if (std::exchange(_isPaused, _shouldPause) != _shouldPause) _scene.TellPause(_isPaused);
}

void Application::TellQuitting() {
    if (std::exchange(_hasQuit, true)) return;
    try {
        QuittingEvent();
    } catch (...) {
        Console::Exception(std::current_exception());
    }
    _preferences.Save();  // while the log can still take a failure
}

void Application::UnloadUnusedAssets() {
    _resources.UnloadUnusedTemplates();
    _sprites.ForgetUnused();
    _mixer.UnloadSilentSounds();
}

std::string Application::Clipboard() const { return HasDisplay() ? TakeText(SDL_GetClipboardText()) : _clipboard; }

void Application::SetClipboard(const std::string& text) {
    if (HasDisplay())
        SDL_SetClipboardText(text.c_str());
    else
        _clipboard = text;
}

}  // namespace Engine
