#pragma once
#include "bench/OptionsWith.h"
#include "client/account/SocialLoginPanel.h"
#include "client/hero/figure/HeroRendererInstance.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/base/Console.h"
#include "engine/scene/Scene.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"
#include "localserver/LocalServer.h"
#include "tests/support/client/Greetings.h"

#include <SDL_hints.h>
#include <algorithm>
#include <malloc.h>
#include <thread>

extern "C" [[gnu::weak]] std::size_t __sanitizer_get_current_allocated_bytes();  // null without a sanitizer

namespace Velmora {

using Stopwatch = std::chrono::steady_clock;

inline bool IsHome() { return static_cast<bool>(PanelsManager::GetShowedPanel(PanelType::Main)); }

inline std::size_t AllocatedBytes() {
    if (__sanitizer_get_current_allocated_bytes) return __sanitizer_get_current_allocated_bytes();
    const auto heap = mallinfo2();
    return heap.uordblks + heap.hblkhd;
}

struct Footprint {
    double Objects = 0;
    double Bytes = 0;
};

// Whether the frames are painted, into a window that no desktop shows.
enum class Painted { No, Yes, OnADenseScreen };

// A running game whose player is a guest and stands on the home screen.
class RunningGame {
public:
    explicit RunningGame(Server::WorldSettings world = Server::LoadWorldSettings(), Painted painted = Painted::No)
        : _painted(painted), _server({.World = std::move(world)}) {
        Console::SetQuiet(true);  // each run prints its first lines, verbose or not
        StartAgain();
        GameServices::LocalData()->PrivacyPolicyAccepted.Set(true);
        const auto login = [] { return PanelsManager::GetShowedPanel<SocialLoginPanel>(PanelType::SocialLogin); };
        StepUntil([&] { return static_cast<bool>(login()); });
        login()->PlayAsGuest();
        StepUntilAtRest();
    }
    ~RunningGame() { Console::SetQuiet(false); }

    void StartAgain() {  // another run on the same data folder, before its first frame
        ApplicationOptions options = OptionsWith(_data);
        options.ServerPort = _server.Port();
        if (_painted != Painted::No) {
            for (const char* driver : {SDL_HINT_VIDEODRIVER, SDL_HINT_AUDIODRIVER}) SDL_SetHint(driver, "dummy");
            options.HasDisplay = true;
            options.WindowSize = DesignSize * (_painted == Painted::OnADenseScreen ? 2.0f : 1.0f);
        }
        _application.emplace(options);
        Preferences::Current().SetInt("vl_log_verbose", 0);
        _application->LoadScene();
    }

    void Restart() {
        GameServices::Game()->GameActions.Restart();
        StepUntil([] { return !IsHome(); });
        StepUntilAtRest();
    }

    void Control(std::string_view command) { _server.Control(command); }

    void Push(const std::string& document) {
        const int before = GameServices::Data()->UpdateNumber();
        _server.Control("push " + document);
        StepUntil([&] { return GameServices::Data()->UpdateNumber() > before; });
    }

    // In milliseconds, until its events have been handled.
    double LongestFrameOfPush(const std::string& document) {
        _server.Control("push " + document);
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
        double longest = 0;
        for (int frame = 0; frame < 5; ++frame) longest = std::max(longest, TimeFrame());
        return longest;
    }

    double TimeFrame() {  // steps one, and gives its milliseconds
        const auto start = Stopwatch::now();
        _application->Step();
        return std::chrono::duration<double, std::milli>(Stopwatch::now() - start).count();
    }

    void StepFrames(int frames) {
        for (int frame = 0; frame < frames; ++frame) _application->Step();
    }

    // Of the whole process, without the server's list of requests. That list is as large as the copy of it made here.
    std::size_t BytesInUse() const {
        const std::size_t all = AllocatedBytes();
        const auto requests = _server.Requests();
        return all - (AllocatedBytes() - all);
    }

    Footprint TakeFootprint() const {
        Footprint footprint{.Bytes = static_cast<double>(BytesInUse())};
        Scene::Current().Root().ForEachBelow([&](SceneObject&) { ++footprint.Objects; });
        return footprint;
    }

    // Faster than the main loop, but leaving time to the other threads.
    void StepUntil(const std::function<bool()>& condition) {
        for (const auto deadline = Stopwatch::now() + std::chrono::seconds(20); !condition(); _application->Step()) {
            if (Stopwatch::now() > deadline) throw std::runtime_error("the game does not get on");
            _application->FrameAlarm.WaitUntil(Stopwatch::now() + std::chrono::milliseconds(1));
        }
    }

    void StepUntilAtRest() {
        StepUntil([] { return IsHome() && GameServices::Game()->RequestsInProgressCount() == 0; });
        TakeGreetings([this] {
            StepFrames(1);
            StepUntil([] { return GameServices::Game()->RequestsInProgressCount() == 0; });
        });
        StepFrames(60);
    }

    // A weapon or a mount gets its scene objects when its file has come, which takes real time and not frames.
    void StepUntilHeroesAreDressed() {
        StepUntil([] {
            return std::ranges::none_of(Scene::Current().Root().GetAll<HeroRendererInstance>(),
                                        [](const auto& hero) { return hero->IsEnabled() && hero->IsLoading(); });
        });
    }

private:
    const Painted _painted;
    TemporaryFolder _data;
    Server::LocalServer _server;
    std::optional<Application> _application;
};

}  // namespace Velmora
