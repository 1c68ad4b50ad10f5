/*
 * Plays the client like a restless player who taps, types, drags, waits, goes away and loses the
 * connection, and turns errors in the log into test failures. Walk alternates Act, which lets dice
 * choose a deed, with LookAround, which reads the logs and starts the client again when it has
 * quit. Choices come from one seeded source. Step first waits for the thread pool, the connection
 * and the server, so that a frame depends on the seed rather than on the speed of the machine.
 */
#include "tests/support/client/RandomPlayer.h"

#include "client/shell/panels/PanelsManager.h"
#include "engine/canvas/Display.h"
#include "engine/canvas/Graphic.h"
#include "engine/input/Button.h"
#include "engine/input/InputField.h"
#include "engine/input/Toggle.h"
#include "localserver/subjects/guild/Guilds.h"
#include "localserver/world/Subject.h"

#include <boost/json.hpp>
#include <fmt/format.h>
#include <fmt/ranges.h>
#include <fstream>
#include <thread>
#include <unistd.h>

namespace Velmora {

namespace {

using namespace std::chrono_literals;

constexpr double FrameSeconds = 0.05;
// At 0.05 s a frame this is 0.2 s.
constexpr int FramesOfAnAnimation = 4;
constexpr auto Glance = 100us;

// ---- What the local server has for this player alone

const std::string OtherDesigns = "OtherDesigns";

// Screens that the local world's settings never choose.
void ChooseDesigns(Server::World& world, std::int64_t) {
    // The hook is registered for each world, so one that does not ask for these designs has to be
    // left as it is.
    if (!world.Settings.Figures.contains(OtherDesigns)) return;
    auto& settings = Server::DocumentAt(world.StaticData, "static_gamesettings");
    for (const char* isOn : {"use_old_season_panel_v3", "guild_recommendation_panel_ver", "division_limits_enabled",
                             "show_event_reminder_popup", "season_pass_no_energy_panel_v2", "rate_us_popup_enabled"})
        settings[isOn] = 1;
    settings["show_new_trophies"] = 0;
    settings["season_pass_no_energy_chances"] = "50";
    settings["rate_us_max_repeats"] = 3;
}

bool MakeMaster(Server::World& world, std::string_view, std::int64_t now) {
    for (const auto& [id, player] : world.Players) {
        if (player.Guild() == 0) continue;
        const Server::PlayerId former = Server::MasterOf(world, player.Guild());
        // The demotion comes first: if this player is already the master, the next line gives the
        // role back.
        if (former != 0) Server::SetRole(world, former, Server::Role::Deputy);
        Server::SetRole(world, id, Server::Role::Master);
        // Described only after both changes, so that the player is told the new roles.
        const Server::Document guild = Server::DescribeGuild(world, player.Guild(), now);
        world.Tell(id, {{"guilds", {{Server::Key(player.Guild()), guild}}}}, now);
    }
    return true;
}

// Ties the control word "promote", which HearNews sends, to MakeMaster.
const Server::Registered subject{
    {.Stage = Server::Stage::Last, .Open = ChooseDesigns, .Controls = {{"promote", MakeMaster}}}};

// Climbs from what is drawn, such as the label on a button, to the nearest object that can be
// operated, itself included. Null means that a tap there reaches no control.
const SceneObject* ControlOf(const Seen& seen) {
    for (SceneObject* at = &seen.Element->Object(); at; at = at->Parent())
        if (at->Get<Button>() || at->Get<Toggle>() || at->Get<InputField>()) return at;
    return nullptr;
}

}  // namespace

RandomPlayer::RandomPlayer(std::string product, unsigned seed, Server::WorldSettings world)
    : ShellTest(std::move(product), std::move(world)), _chance(seed) {
    TakeTurns();
}

// With its quit, whose warnings may be the machine's too.
void RandomPlayer::TearDown() {
    // The pool must be idle before the application goes away. LookAround then still reads what the
    // quit has logged, and skips the screens and the restart because there is no application.
    AwaitPool();
    _application.reset();
    LookAround();
}

void RandomPlayer::StartAgain() {
    AwaitPool();
    ShellTest::StartAgain();
    // The wait hook and the delay belong to the old client and have to be set on the new one.
    TakeTurns();
}

// ---- One thing after the other

void RandomPlayer::TakeTurns() {
    Client().DelayMilliseconds = 1;  // an answer never comes in the frame of its question
    // Each request for an action waits until the pool is idle, which keeps its work from piling up
    // in an order that changes from run to run.
    Core().ThreadPool.OnActionAsked = [this] { AwaitPool(); };
}

void RandomPlayer::AwaitPool() {
    while (FrameworkTest::IsAnythingUnderWay()) std::this_thread::sleep_for(Glance);
}

void RandomPlayer::AwaitOthers() {
    // The dispatcher has to tick here, since it is what brings the connection's outcome to the
    // client; sleeping alone would not end the loop.
    for (; Client().IsConnecting(); Core().Dispatcher.Tick()) std::this_thread::sleep_for(Glance);
    AwaitPool();
    const int request = Client().RequestIdInFlight();
    // A request counts as sent when the step before has already seen it. For a new id 7 the
    // exchange returns the older id, so there is no wait; in the next step it returns 7, and now
    // the arrival is awaited.
    const bool isSent = request != 0 && std::exchange(_request, request) == request;
    if (isSent) AwaitArrivalOf(request);
    // The exchange stands first so that the flag is cleared in either case; behind a true isSent
    // it would be skipped.
    if (std::exchange(_mayHaveNews, false) || isSent) _server.AwaitReaders();
}

// Ends when the server has seen the request or the client no longer has it in flight, for instance
// after a lost connection. The patience is real time, as the game's clock stands still here.
void RandomPlayer::AwaitArrivalOf(int request) {
    const auto patience = std::chrono::steady_clock::now() + 5s;
    while (_server.LastRequestId() != request && Client().RequestIdInFlight() == request) {
        std::this_thread::sleep_for(Glance);
        // On a machine that stood still the connection may be lost, which only the dispatcher tells.
        if (std::chrono::steady_clock::now() > patience) Core().Dispatcher.Tick();
    }
}

void RandomPlayer::Step() {
    AwaitOthers();
    // The clock and the application move by the same amount, after the waiting, so that no time
    // passes in the game while others work.
    _clock->Advance(FrameSeconds);
    _application->Step(FrameSeconds);
}

// ---- What the player does

void RandomPlayer::Walk(int steps) {
    // _steps runs on over several walks; the boredom in Act and the messages count with it.
    for (int step = 0; step < steps; ++step, ++_steps) {
        Act();
        LookAround();
    }
}

bool RandomPlayer::FindsHome() {
    for (int attempt = 0; attempt < 400 && !IsHome(); ++attempt) {
        // Half of the attempts are taps, for screens that Escape does not close.
        Below(2) == 0 ? Escape() : TapSomething();
        StepFrames(2 * FramesOfAnAnimation);
        LookAround();
    }
    if (IsHome()) return true;
    Engine::TakePicture(fmt::format("{}-random-stuck", _product));
    return false;
}

// Boredom compares the stays on this screen, times the number of screens seen, with twice the
// steps plus 40. With 10 screens at step 100 the limit is 240, so the 25th stay is the first that
// bores (250). The 40 keeps the first steps free of it.
void RandomPlayer::Act() {
    // The player soon leaves a screen that they have seen enough of.
    const bool isBored = ++_stays[Top()] * std::ssize(_stays) > 2 * _steps + 40;
    // The bounds add up, so a branch's share is its bound less the one before: taps have 69 in
    // 100, holds 3, drags 9. A bored player presses Escape in 40 of 100 cases before that, at the
    // cost of the taps.
    const int dice = Below(1000);
    if (Top() == PanelType::ServerMaintenance && dice < 700) {
        Wait();
    } else if (isBored && !IsHome() && dice < 400) {
        Escape();
    } else if (dice < 690) {
        TapSomething();
    } else if (dice < 720) {
        Hold();
    } else if (dice < 750) {
        Note("taps anywhere");
        Tap(Anywhere());
    } else if (dice < 840) {
        Note("drags");
        // Half of the drags go straight up by 400, which scrolls a list.
        const Vector2 from = Anywhere(), to = Below(2) == 0 ? Anywhere() : from + Vector2{0, 400};
        Drag(from, to, 2);
    } else if (dice < 910) {
        Escape();
    } else if (dice < 970) {
        Wait();
    } else if (dice < 985) {
        HearNews();
    } else if (dice < 992) {
        LoseConnection();
    } else {
        Pause();
    }
    StepFrames(Below(4) == 0 ? Below(2) : FramesOfAnAnimation);  // now and then quicker than any animation
}

void RandomPlayer::Escape() {
    Note("presses Escape");
    PressKey(Key::Escape);
}

void RandomPlayer::Wait() {
    Note("waits");
    // The clock jumps without a frame, then the server follows it. _mayHaveNews makes the next
    // Step wait until what the server has sent is read.
    _clock->Advance(2);
    _server.CatchUp();
    _mayHaveNews = true;
    StepFrames(3 * FramesOfAnAnimation);
}

void RandomPlayer::HearNews() {
    const char* news[] = {"nextday",       "endstage",
                          "endseason",     "promote",
                          "maintenance 5", "kick",
                          "version 9.0.0", R"(answer unlogged/getlatestclientversion {"version_latest": "9.0.0"})"};
    const char* gifts[] = {"setgems 3000", "energy 200", "energy 0", "xp 2000"};
    // One throw covers both lists: of 12 choices 0 to 7 are news, and 8 to 11 become gifts 0 to 3.
    // Gifts go through the client, so before the login such a throw does nothing.
    if (const int choice = Below(std::size(news) + std::size(gifts)); choice < std::ssize(news)) {
        Note(fmt::format("hears of {}", news[choice]));
        _server.Control(news[choice]);
        _mayHaveNews = true;
    } else if (Game().IsPlayerLoggedIn()) {
        Note(fmt::format("is given {}", gifts[choice - std::ssize(news)]));
        Gameplay().ServerActions.ExecuteServerCommand(gifts[choice - std::ssize(news)]);
    }
}

void RandomPlayer::LoseConnection() {
    if (!Client().IsConnected()) return;
    Note("loses the connection");
    // Counted before the drop. A single tick may both notice the loss and connect again, and then
    // only a higher count shows that the old connection is gone.
    const std::size_t before = _server.UpgradeCount();
    _server.Control("drop");
    while (Client().IsConnected() && _server.UpgradeCount() == before) Core().Dispatcher.Tick();
}

void RandomPlayer::Pause() {
    constexpr int Week = 7 * 24 * 3600;  // after it, each guild that was left may be joined again
    const int seconds = std::array{2, 20, 90, 600, 4000, Week + 60}[Below(6)];
    Note(fmt::format("is away for {} s", seconds));
    _application->SetPaused(true);
    // Gives the client one frame in its paused state before the time jumps.
    Step();
    _clock->Advance(seconds);
    // The server catches up before the client resumes, so the player returns to a world that has
    // moved on.
    _server.CatchUp();
    _application->SetPaused(false);
}

// The player is curious, and takes the control that they have used least. Or they take the main button, which is a
// large one low on the screen, or the same control again, or any.
RandomPlayer::Target RandomPlayer::ChooseControl(Liking liking) {
    const std::vector<Target> targets = FrontMostControls();
    if (targets.empty()) return {"nothing", Anywhere()};
    const auto uses = [this](const Target& target) { return _uses[target.Path]; };
    // Y is 0 in the middle of the screen, so only controls in the lower half count. One of 300 by
    // 100 weighs 30'000, while one of 600 by 100 reaches the limit and weighs 0, like a
    // full-screen area. If all weigh 0, the first is taken.
    const auto weight = [](const Target& target) {
        return target.Point.Y < 0 && target.Size < 60'000 ? target.Size : 0;
    };
    // This throw serves Any, and also Same when the latest control is no longer there.
    auto target = targets.begin() + Below(targets.size());
    // A path not met before is entered with 0 uses and so comes first; among equals the earliest
    // in the list wins.
    if (liking == Liking::Unknown) target = std::ranges::min_element(targets, {}, uses);
    if (liking == Liking::Main) target = std::ranges::max_element(targets, {}, weight);
    if (liking == Liking::Same)
        if (const auto same = std::ranges::find(targets, _latest, &Target::Path); same != targets.end()) target = same;
    ++_uses[target->Path];
    _latest = target->Path;
    return *target;
}

void RandomPlayer::TapSomething() {
    using enum Liking;
    // Unknown stands twice in the list and so has two chances in five.
    const Target target = ChooseControl(std::array{Unknown, Unknown, Main, Same, Any}[Below(5)]);
    Note("taps " + target.Path);
    Tap(target.Point);
    // The tap before has put the focus into the field, which the typing needs.
    if (target.TakesText) Write();
}

void RandomPlayer::Hold() {
    const Target target = ChooseControl(Below(2) == 0 ? Liking::Main : Liking::Any);
    Note("holds " + target.Path);
    Press(target.Point);
    // 4, 52 or 100 frames, that is 0.2, 2.6 or 5 s.
    StepFrames((1 + Below(3) * 12) * FramesOfAnAnimation);  // a button that repeats itself, too
    Release();
}

void RandomPlayer::Write() {
    // Besides plain names these try a blank, a format placeholder, markup with quotes, letters
    // beyond ASCII, a negative exponent and 300 wide letters.
    const std::string texts[] = {"Wren", "a",        "Iron Oath", " ",    "@",           "12345",
                                 "{0}",  "<b>\"\\%", "Größe 🐉",   "-1e9", "http://a.b/", std::string(300, 'W')};
    const std::string& text = texts[Below(std::size(texts))];
    Note("types " + text.substr(0, 20));
    // With Control+A the text replaces what is in the field, without it the text is added.
    if (Below(2) == 0) PressKey({.What = Key::A, .Control = true});
    Type(text);
    if (Below(2) == 0) PressKey(Key::Enter);
}

// ---- What the player sees

Vector2 RandomPlayer::Anywhere() {
    const Vector2 size = Find("Canvas")->WorldBounds().Size();
    // The canvas has its origin in the middle: a length of 1000 gives -500 to 499.
    const auto along = [this](float length) { return length * (static_cast<float>(Below(1000)) / 1000 - 0.5f); };
    const float x = along(size.X);
    return {x, along(size.Y)};
}

std::vector<PanelType> RandomPlayer::Stack() {
    // Before the panels manager exists the stack is empty and Top gives None.
    const auto panels = GameServices::TryGetService<PanelsManager>();
    return panels ? panels->BackStack() : std::vector<PanelType>{};
}

PanelType RandomPlayer::Top() { return Stack().empty() ? PanelType::None : Stack().back(); }

bool RandomPlayer::IsHome() {
    const PanelType top = Top();
    // The two guild panels count as home, so a bored player does not try to escape from them and
    // FindsHome ends there.
    return top == PanelType::Main || top == PanelType::GuildKicked || top == PanelType::ChooseGuildPanelV2;
}

std::vector<RandomPlayer::Target> RandomPlayer::FrontMostControls() {
    Display& display = Display::Current();
    // Has to come first, so that the elements and what lies in front match the scene as it is now.
    display.Compose(Root());
    const Rect screen = Find("Canvas")->WorldBounds();
    std::vector<Target> targets;
    // The null entry makes elements without a control drop out at the insert. The set also keeps a
    // control with several elements from being listed more than once.
    std::set<const SceneObject*> tried{nullptr};
    for (const Seen& seen : display.Elements()) {
        const SceneObject* control = ControlOf(seen);
        if (!tried.insert(control).second) continue;
        const Vector2 point = control->WorldBounds().Center();
        const Seen* front = screen.Contains(point) ? display.FrontMost(point) : nullptr;
        // A control counts only if a tap on its centre would reach it. One that is covered by a
        // popup or has its centre off the screen is left out.
        if (front && ControlOf(*front) == control) {
            const Vector2 size = control->WorldBounds().Size();
            const bool takesText = static_cast<bool>(control->Get<InputField>());
            targets.push_back({control->Path(), point, size.X * size.Y, takesText});
        }
    }
    return targets;
}

// A slow machine is no fault.
bool RandomPlayer::IsFault(const std::string& line) const {
    const auto has = [&](std::string_view text) { return line.find(text) != line.npos; };
    // Exceptions are faults in any case. An error line is one only if _mindsErrors is set and it
    // is neither a game error nor from the pool's monitor.
    const bool isExpected = !_mindsErrors || has("game error: ") || has("[THREAD_POOL_MONITOR]");
    return line.starts_with("[EXCEPTION]") || (line.starts_with("[ERROR]") && !isExpected);
}

void RandomPlayer::LookAround() {
    if (_application)
        for (const PanelType type : Stack()) _reached.insert(type);
    // Each distinct line fails the test once, however often it returns, with the last deeds that
    // led to it.
    for (const std::string& line : TakeLog())
        if (IsFault(line) && _faults.insert(line).second) ADD_FAILURE() << line << "\n" << LastDeeds();
    for (const std::string& problem : Problems())  // with warnings and refusals, which are only worth a look
        if (_problems.insert(problem).second) fmt::print("step {}: {}\n", _steps, problem);
    // Taken only to empty the server's log; nothing in it is judged.
    std::ignore = _serverLog.TakeLines();
    if (!_application) return;
    // On the screen that demands an update, one look in ten acts as if the player had installed it
    // and starts the client again. A client that has quit is restarted at once.
    const bool hasUpdated = Top() == PanelType::GameUpdateRequired && Below(10) == 0;
    if (!hasUpdated && !_application->HasQuit()) return;
    StartAgain();
    StepFrames(2);
}

// ---- What the player tells

void RandomPlayer::Note(const std::string& deed) {
    // Names the screen on top at this moment, so a deed has to be noted before it is done.
    _deeds.push_back(NameOf(Top()) + ": " + deed);
    // The last eight are enough for a failure message. With RANDOM_TRACE set, each deed is printed
    // as it happens.
    if (_deeds.size() > 8) _deeds.pop_front();
    if (std::getenv("RANDOM_TRACE")) fmt::print(stderr, "{} {}\n", _steps, _deeds.back());
}

std::string RandomPlayer::LastDeeds() const {
    return fmt::format("step {}, after\n  {}", _steps, fmt::join(_deeds, "\n  "));
}

void RandomPlayer::PrintFigures() {
    long objects = 0, pages = 0;
    Root().ForEachBelow([&](SceneObject&) { ++objects; });
    // The second number in statm is the resident size in pages, so reading twice into the same
    // variable skips the first. With pages of 4096 bytes, 51'200 of them shifted by 20 bits give
    // 200 MB.
    std::ifstream("/proc/self/statm") >> pages >> pages;
    fmt::print("{} steps: {} screens, {} scene objects, {} MB\n", _steps, _reached.size(), objects,
               pages * sysconf(_SC_PAGESIZE) >> 20);
    std::fflush(stdout);
}

void RandomPlayer::PrintUnreached() const {
    std::vector<std::string> names;
    // Relies on panel types that run from 1 to LastPanelType without gaps.
    for (int type = 1; type <= static_cast<int>(LastPanelType()); ++type)
        if (!_reached.contains(PanelType{type})) names.push_back(NameOf(PanelType{type}));
    fmt::print("never reached: {}\n", fmt::join(names, " "));
}

}  // namespace Velmora
