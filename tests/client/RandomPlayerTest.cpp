// A player who taps at random. The server and the thread pool are real threads, so a seed repeats a walk only roughly.
//
//     RANDOM_STEPS=3000 RANDOM_SEED=7 ./test RandomPlayer
#include "client/shell/panels/PanelsManager.h"
#include "engine/canvas/Display.h"
#include "engine/canvas/Graphic.h"
#include "engine/input/Button.h"
#include "engine/input/InputField.h"
#include "engine/input/Toggle.h"
#include "localserver/world/PlayedWorld.h"
#include "tests/support/client/ShellTest.h"

#include <deque>
#include <fmt/format.h>
#include <fmt/ranges.h>
#include <fstream>
#include <random>
#include <set>
#include <unistd.h>

namespace Velmora {
namespace {

int Variable(const char* name, int otherwise) {
    const char* value = std::getenv(name);
    return value ? std::stoi(value) : otherwise;
}

int Seed() { return Variable("RANDOM_SEED", 1); }

// With an odd seed he begins in a guild; with an even one he has to find one.
Server::WorldSettings WorldOf(const std::string& product) {
    Server::WorldSettings world = Server::PlayedWorld(product);
    world.NewPlayersHaveGuild = Seed() % 2 != 0;
    return world;
}

bool IsFault(const std::string& line) {
    const bool isRefusal = line.find("game error: ") != line.npos;
    return line.starts_with("[EXCEPTION]") || (line.starts_with("[ERROR]") && !isRefusal);
}

class RandomPlayerTest : public ShellTest, public testing::WithParamInterface<std::string> {
protected:
    RandomPlayerTest() : ShellTest(GetParam(), WorldOf(GetParam())) {}

    void Walk(int steps) {
        for (int step = 0; step < steps; ++step, ++_steps) {
            Act();
            LookAround();
        }
    }

    bool FindsHome() {
        for (int attempt = 0; attempt < 400 && !IsHome(); ++attempt) {
            Below(2) == 0 ? Escape() : TapSomething();
            StepSeconds(0.4);
            LookAround();
        }
        if (IsHome()) return true;
        Engine::TakePicture(fmt::format("{}-random-{}-stuck", _product, Seed()));
        return false;
    }

    std::string LastDeeds() const { return fmt::format("step {}, after\n  {}", _steps, fmt::join(_deeds, "\n  ")); }

    void PrintFigures() {
        long objects = 0, pages = 0;
        Root().ForEachBelow([&](SceneObject&) { ++objects; });
        std::ifstream("/proc/self/statm") >> pages >> pages;
        fmt::print("{} steps: {} screens, {} scene objects, {} MB\n", _steps, _reached.size(), objects,
                   pages * sysconf(_SC_PAGESIZE) >> 20);
        std::fflush(stdout);
    }

    void PrintUnreached() const {
        std::vector<std::string> names;
        for (int type = 1; type <= static_cast<int>(LastPanelType); ++type)
            if (!_reached.contains(PanelType{type})) names.push_back(NameOf(PanelType{type}));
        fmt::print("never reached: {}\n", fmt::join(names, " "));
    }

private:
    struct Target {
        std::string Path;
        Vector2 Point;
    };

    int Below(std::size_t limit) { return static_cast<int>(_chance() % limit); }

    Vector2 Anywhere() {
        const Vector2 size = Find("Canvas")->WorldBounds().Size();
        const auto along = [this](float length) { return length * (static_cast<float>(Below(1000)) / 1000 - 0.5f); };
        return {along(size.X), along(size.Y)};
    }

    std::vector<PanelType> Stack() {
        const auto panels = GameServices::TryGetService<PanelsManager>();
        return panels ? panels->BackStack() : std::vector<PanelType>{};
    }

    PanelType Top() { return Stack().empty() ? PanelType::None : Stack().back(); }

    // Who was removed from his guild has another home, and may have to wait before he can join the next.
    bool IsHome() { return Top() == PanelType::Main || Top() == PanelType::GuildKicked; }

    void Note(const std::string& deed) {
        _deeds.push_back(NameOf(Top()) + ": " + deed);
        if (_deeds.size() > 8) _deeds.pop_front();
        if (std::getenv("RANDOM_TRACE")) fmt::print(stderr, "{} {}\n", _steps, _deeds.back());
    }

    void Act() {
        const int dice = Below(1000);
        if (dice < 700) {
            TapSomething();
        } else if (dice < 740) {
            Note("taps anywhere");
            Tap(Anywhere());
        } else if (dice < 850) {
            Note("drags");
            Drag(Anywhere(), Anywhere(), 4);
        } else if (dice < 920) {
            Escape();
        } else if (dice < 982) {
            Note("waits");
            StepSeconds(1);
        } else if (dice < 985) {
            const char* news = std::array{"nextday", "endstage", "endstage", "endseason", "kick"}[Below(5)];
            Note(fmt::format("hears of {}", news));
            _server.Control(news);
        } else if (dice < 992) {
            Note("loses the connection");
            _server.Control("drop");
        } else {
            Pause();
        }
        StepFrames(Below(4) == 0 ? Below(3) : 12);  // now and then quicker than any animation
    }

    void Escape() {
        Note("presses Escape");
        PressKey(Key::Escape);
    }

    void Pause() {
        const int seconds = std::array{2, 20, 90, 600, 4000}[Below(5)];
        Note(fmt::format("is away for {} s", seconds));
        _application->SetPaused(true);
        Step();
        _clock->Advance(seconds);
        _server.CatchUp();
        _application->SetPaused(false);
    }

    static const SceneObject* ControlOf(const Seen& seen) {
        for (SceneObject* at = &seen.Element->Object(); at; at = at->Parent())
            if (at->Get<Button>() || at->Get<Toggle>() || at->Get<InputField>()) return at;
        return nullptr;
    }

    std::vector<Target> FrontMostControls() {
        Display& display = Display::Current();
        display.Compose(Root());
        const Rect screen = Find("Canvas")->WorldBounds();
        std::vector<Target> targets;
        std::set<const SceneObject*> tried{nullptr};
        for (const Seen& seen : display.Elements()) {
            const SceneObject* control = ControlOf(seen);
            if (!tried.insert(control).second) continue;
            const Vector2 point = control->WorldBounds().Center();
            const Seen* front = screen.Contains(point) ? display.FrontMost(point) : nullptr;
            if (front && ControlOf(*front) == control) targets.push_back({control->Path(), point});
        }
        return targets;
    }

    // He is curious: of three controls he takes the one that he has tapped least.
    void TapSomething() {
        const std::vector<Target> targets = FrontMostControls();
        if (targets.empty()) return Tap(Anywhere());
        const auto any = [&] { return &targets[Below(targets.size())]; };
        const Target& target = *std::ranges::min({any(), any(), any()}, {}, [this](auto* t) { return _taps[t->Path]; });
        ++_taps[target.Path];
        Note("taps " + target.Path);
        Tap(target.Point);
        if (IsEditing()) Write();
    }

    bool IsEditing() {
        bool isEditing = false;
        Root().ForEachBelow([&](SceneObject& object) {
            if (const auto field = object.Get<InputField>()) isEditing |= field->IsEditing();
        });
        return isEditing;
    }

    void Write() {
        const std::vector<std::string> texts = {"Wren",    "a",     "Iron Oath",   " ",
                                                "@",       "12345", "{0}",         "<b>\"\\%",
                                                "Größe 🐉", "-1e9",  "http://a.b/", std::string(300, 'W')};
        const std::string& text = texts[Below(texts.size())];
        Note("types " + text.substr(0, 20));
        if (Below(2) == 0) PressKey({.What = Key::A, .Control = true});
        Type(text);
        if (Below(2) == 0) PressKey(Key::Enter);
    }

    void LookAround() {
        for (const PanelType type : Stack()) _reached.insert(type);
        for (const std::string& line : TakeLog())
            if (IsFault(line) && _faults.insert(line).second) ADD_FAILURE() << line << "\n" << LastDeeds();
        for (const std::string& problem : Problems())  // with warnings and refusals, which are only worth a look
            if (_problems.insert(problem).second) fmt::print("step {}: {}\n", _steps, problem);
        if (!_application->HasQuit()) return;
        StartAgain();
        StepFrames(2);
    }

    std::mt19937 _chance{static_cast<unsigned>(Seed())};
    int _steps = 0;
    std::deque<std::string> _deeds;
    std::map<std::string, int> _taps;
    std::set<PanelType> _reached;
    std::set<std::string> _faults, _problems;  // each is told once
};

TEST_P(RandomPlayerTest, MeetsNoFaultAndFindsHome) {
    constexpr int Stretch = 250;
    const int steps = Variable("RANDOM_STEPS", 0);
    if (steps == 0) GTEST_SKIP() << "start it with RANDOM_STEPS=3000 [RANDOM_SEED=7] ./test RandomPlayer";

    _server.Control("tutorial 999");
    PlayAsGuest();
    for (int walked = 0; walked < steps; walked += Stretch) {
        Walk(std::min(Stretch, steps - walked));
        ASSERT_TRUE(FindsHome()) << LastDeeds();
        PrintFigures();
    }
    PrintUnreached();
}

INSTANTIATE_TEST_SUITE_P(Products, RandomPlayerTest, testing::Values("velmora", "kestrow"),
                         [](const auto& product) { return product.param; });

}  // namespace
}  // namespace Velmora
