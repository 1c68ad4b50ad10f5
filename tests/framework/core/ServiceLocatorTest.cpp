#include "framework/core/files/FileStorage.h"
#include "tests/support/framework/FrameworkTest.h"

namespace Tessane {

using namespace testing;

// Not in the unnamed namespace: the log names them.
struct IGreeter {
    virtual ~IGreeter() = default;
    virtual int Number() const = 0;
};

struct Greeter : Component, IGreeter {
    int Number() const override { return Object().InstanceId(); }
};

namespace {

struct Ticker : IMainThreadTicker {
    explicit Ticker(std::function<void()> action) : Action(std::move(action)) {}
    void Tick() override { Action(); }
    std::function<void()> Action;
};

using ServiceLocatorTest = FrameworkTest;

TEST_F(ServiceLocatorTest, KeepsTheFirstServiceOfAKeyUntilItIsRemovedOrDestroyed) {
    Greeter& first = Root().AddChild("First").Add<Greeter>();
    Greeter& second = Root().AddChild("Second").Add<Greeter>();
    Core().AddService<IGreeter>(&first);
    Core().AddService<IGreeter>(&second);
    Core().AddService(&second);
    Core().AddService(&first);
    Core().AddService<Greeter, Greeter>(nullptr);
    EXPECT_THAT(Problems(),
                ElementsAre("service already added, skipping: Tessane::Greeter as Tessane::IGreeter",
                            "service already added, skipping: Tessane::Greeter", "not adding null service"));
    const auto greeter = Core().GetService<IGreeter>();
    EXPECT_EQ(greeter->Number(), first.Number());
    EXPECT_THAT(Core().GetAllCustomServices(),
                ElementsAre(_, _, Engine::Ref<Owner>(&first), Engine::Ref<Owner>(&second)));

    first.Object().Destroy();
    EXPECT_THROW(greeter->Number(), std::logic_error);
    EXPECT_FALSE(Core().HasService<IGreeter>());
    EXPECT_FALSE(Core().TryGetService<IGreeter>());
    EXPECT_FALSE(Core().GetService<IGreeter>());
    EXPECT_THAT(Problems(), ElementsAre("cannot find service: Tessane::IGreeter"));
    Core().AddService<IGreeter>(&second);
    EXPECT_EQ(Core().GetService<IGreeter>()->Number(), second.Number());

    Core().RemoveService<IGreeter>();
    Core().RemoveService<IGreeter>();
    Core().RemoveService<Greeter>(nullptr);
    Core().RemoveService(&second);
    EXPECT_FALSE(Core().HasService<Greeter>());
    EXPECT_THAT(Problems(),
                ElementsAre("custom service not found: Tessane::IGreeter", "trying to remove null service"));
    EXPECT_THAT(Log(), Contains(StartsWith("custom service removed")).Times(1));
}

TEST_F(ServiceLocatorTest, ReadsItsTickersAnewAtEachStep) {
    std::string order;
    Ticker late([&] { order += 'L'; }), skipped([&] { order += 'S'; }), thrower([] { throw std::runtime_error("x"); });
    Ticker once([&] {
        order += 'O';
        Core().RemoveTicker(&once);
        Core().AddTicker(&late);
    });
    Core().AddTicker(&once);
    Core().AddTicker(nullptr);
    Core().AddTicker(&skipped);
    Core().Dispatcher.TryExecuteOnMainThreadAsync([&] { order += 'D'; });
    Step();
    EXPECT_EQ(order, "DOL");

    Core().AddTicker(&thrower);
    Core().AddTicker(&skipped);
    Step();
    EXPECT_EQ(order, "DOLSL");
    EXPECT_THAT(Problems(), ElementsAre("std::runtime_error: x [App]"));

    Core().RemoveTicker(&thrower);
    Core().RemoveTicker(&skipped);
    Step();
    EXPECT_EQ(order, "DOLSLLS");
}

TEST_F(ServiceLocatorTest, TellsAndLogsPauseFocusAndQuit) {
    std::vector<std::string> told;
    ApplicationController& controller = Core().ApplicationController;
    _owner.Listen(controller.PauseEvent, [&](bool paused) { told.push_back(paused ? "paused" : "resumed"); });
    _owner.Listen(controller.FocusEvent, [&](bool focused) { told.push_back(focused ? "focused" : "left"); });
    _owner.Listen(controller.QuitEvent, [&] {
        told.push_back(Core().Dispatcher.IsAppShuttingDown() ? "quit" : "quit, before the framework");
        Services::Log("SAVER").Info("saved");
    });
    const std::string logPath = Core().LogReader.CurrentLogPath;

    _application->SetFocus(false);
    _application->SetPaused(true);
    Step();
    _application->SetPaused(false);
    Step();
    Restart();

    EXPECT_THAT(told, ElementsAre("left", "paused", "resumed", "quit"));
    EXPECT_THAT(
        Core().LogReader.Read(logPath),
        testing::Optional(ContainsRegex("application focused: False.*application paused: True.*application paused: "
                                        "False.*application quitting.*\\[SAVER\\] saved")));
}

TEST_F(ServiceLocatorTest, CountsFramesNegativeOnOtherThreads) {
    StepFrames(3);
    EXPECT_EQ(Core().FrameCountProvider.GetFrameCount(), 3);
    std::jthread([&] { EXPECT_EQ(Core().FrameCountProvider.GetFrameCount(), -3); });
}

TEST_F(ServiceLocatorTest, ConnectsTheStorageToTheHub) {
    int notices = 0;
    _owner.Listen<DiskIsFullEventData>([&] { ++notices; });
    _disk->IsFull = true;
    EXPECT_FALSE(Core().FileStorage.GetFileStream("a.dat", FileMode::Create, FileAccess::Write, FileShare::None));
    Step();
    EXPECT_EQ(notices, 1);
    Problems();
}

TEST_F(ServiceLocatorTest, ALoggerMayBeKeptFromBeforeTheStartUntilAfterTheEnd) {
    _application.reset();
    const LoggerWrapper logger = Services::Log("EARLY");
    logger.Info("lost");
    EXPECT_THROW(Services::Core()->Tick(), std::logic_error);
    EXPECT_THAT(Problems(), ElementsAre("MISSING SERVICE LOCATOR", "MISSING SERVICE LOCATOR"));

    Restart();
    logger.GetWrapper("B").Warning("heard");
    EXPECT_THAT(Problems(), ElementsAre("[EARLY] [B] heard"));
}

}  // namespace
}  // namespace Tessane
