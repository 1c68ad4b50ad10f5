#pragma once
#include "engine/base/FolderLock.h"
#include "engine/base/Single.h"
#include "engine/canvas/Window.h"
#include "engine/content/Package.h"
#include "engine/content/Resources.h"
#include "engine/input/Input.h"
#include "engine/platform/Device.h"
#include "engine/platform/FrameAlarm.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/Product.h"
#include "engine/scene/Scene.h"
#include "engine/sound/Mixer.h"

namespace Engine {

inline constexpr double SecondsPerFrame = 1.0 / 60;

struct ApplicationOptions {
    std::string Product = "velmora";                  // its folder in `content/`
    std::string Version;                              // of the game
    std::filesystem::path DataFolder;                 // all that is kept; empty: the user's own for this product
    std::vector<std::filesystem::path> ExtraContent;  // looked at before the product's own
    std::optional<Vector2> WindowSize;                // none: the design size, as far as it fits the desktop
    bool HasDisplay = false;
    std::optional<int> ServerPort;
};

// The running program: owns every part of the engine and brings them forward, frame by frame. Main thread only.
class Application : public Single<Application> {
public:
    // Begins with an empty scene. Throws when it cannot get the product, the data folder or the window.
    explicit Application(ApplicationOptions options);
    ~Application();  // quits, unless that has happened, and then destroys the scene

    void LoadScene();                             // the product's; throws when it is unreadable
    void Step(double seconds = SecondsPerFrame);  // one frame, without waiting; none while paused or after quitting

    const std::string& ProductName() const { return _product.Name; }
    const std::string& Version() const { return _options.Version; }
    // Absolute. The folder exists. If the game has made it, only its owner can open it.
    const std::filesystem::path& DataFolder() const { return _dataFolder; }
    bool HasDisplay() const { return _options.HasDisplay; }

    // Called for the window, and by tests. Components are told of a change in the next Step: the frame that tells of a
    // pause is the last one to run, and the frame that tells of its end is the first.
    void SetPaused(bool isPaused) { _shouldPause = isPaused; }
    void SetFocus(bool hasFocus) { _shouldHaveFocus = hasFocus; }
    bool IsPaused() const { return _isPaused; }

    void Quit() { _shouldQuit = true; }  // at the end of the running Step, or of the next one
    bool HasQuit() const { return _hasQuit; }

    void UnloadUnusedAssets();  // forgets the templates, pictures and sounds that nobody holds

    // Without a display the clipboard is the application's own.
    std::string Clipboard() const;
    void SetClipboard(const std::string& text);

    // Hands a web or mail address to the system and answers whether the system took it. Without a display no address is
    // taken; tests put a function of their own here.
    std::function<bool(const std::string& address)> OpenUrl;

    std::optional<int> ServerPort;  // replaces the port in the addresses of the game's servers
    int TargetFrameRate = 60;       // frames a second, with a display; 0 or less: as many as there is time for
    Event<> QuittingEvent;          // once, after the last frame, while the scene still stands
    Engine::FrameAlarm FrameAlarm;  // heard only with a display: without one, frames keep their length

private:
    void RunFrame(double seconds);
    void TellWindowNotices();
    void TellQuitting();

    const ApplicationOptions _options;
    bool _shouldPause = false, _isPaused = false;
    bool _shouldHaveFocus = true, _hasFocus = true;
    bool _shouldQuit = false, _hasQuit = false;
    double _pausedSeconds = 0;
    std::string _clipboard;

    Resources _resources;
    SpriteCache _sprites;
    const Product _product;
    const std::filesystem::path _dataFolder;
    const FolderLock _dataFolderLock;
    Preferences _preferences;
    Device _device;
    Package _package;
    Mixer _mixer;
    Scene _scene;
    Display _display;
    Window _window;
    Input _input;
};

}  // namespace Engine
