/*
 * Checks that raised events wait for the next drain, go to listeners by their exact runtime type
 * and leave the right lines in the log. Each test raises through Hub, then calls Step, before
 * which no listener runs, and reads Heard, Problems or the log.
 */
#include "tests/support/framework/FrameworkTest.h"

namespace Tessane {

using namespace testing;

// Not in the unnamed namespace: the log names them.
struct Knock {
    int Number = 0;
    std::string ToString() const { return fmt::format("knock {}", Number); }
};
struct Bell : IEventData {};
struct Loudness {
    virtual ~Loudness() = default;
    int Decibels = 70;
};
struct DoorBell : Loudness, Bell {};  // its Bell does not lie at its beginning

namespace {

struct EventsHubTest : FrameworkTest {
    EventsHub& Hub = Core().EventsHub;
    std::vector<int> Heard;
};

TEST_F(EventsHubTest, DeliversInTheNextDrainAndInOrder) {
    _owner.Listen<Knock>([&](const Knock& knock) {
        Heard.push_back(knock.Number);
        if (knock.Number == 1) Hub.Rise(Knock{4});
        if (knock.Number == 2) throw std::runtime_error("deaf");
    });
    Hub.Rise(Knock{1});
    Hub.Rise({std::make_shared<Knock>(2), {typeid(Knock), std::make_shared<Knock>(3)}});
    EXPECT_THAT(Heard, IsEmpty());

    // Knock 3 is not heard in the drain in which 2 throws. It comes in the next one, still ahead
    // of 4, which was raised while 1 was being delivered.
    Step();
    EXPECT_THAT(Heard, ElementsAre(1, 2));
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("deaf")));
    Step();
    EXPECT_THAT(Heard, ElementsAre(1, 2, 3, 4));
}

TEST_F(EventsHubTest, OnlyListenersOfTheExactRuntimeTypeHear) {
    _owner.Listen<Bell>([&] { Heard.push_back(0); });
    _owner.Listen<DoorBell>([&](const DoorBell& bell) { Heard.push_back(bell.Decibels); });
    // The hub gets a pointer to the IEventData part, which does not lie at the start of the
    // DoorBell. Reading 70 shows that the listener was given the whole object at its right
    // address.
    Hub.Rise(std::shared_ptr<IEventData>(std::make_shared<DoorBell>()));
    Hub.Rise(Bell{});
    Step();
    EXPECT_THAT(Heard, ElementsAre(70, 0));
}

TEST_F(EventsHubTest, LogsEventsOnlyWhenAskedAndMistakesAlways) {
    Hub.LoggingEnabled = false;
    Hub.Rise(Knock{1});
    Hub.Rise(std::vector<AnyEvent>{});
    Hub.Rise(std::shared_ptr<Bell>());
    Step();
    EXPECT_THAT(Problems(),
                ElementsAre("[EVENTS_HUB] multiple events is null or empty", "[EVENTS_HUB] neglecting null event"));
    EXPECT_THAT(TakeLog(), Not(Contains(StartsWith("[EVENTS_HUB] rising"))));

    Hub.LoggingEnabled = true;
    // Loudness and DoorBell have no ToString, so the full name of the type takes the place of the
    // text.
    Hub.Rise({std::make_shared<Knock>(2), std::make_shared<Loudness>(), std::make_shared<DoorBell>()});
    Step();
    EXPECT_THAT(Log(), IsSupersetOf({"[EVENTS_HUB] rising multiple events, count: 3",
                                     "[EVENTS_HUB] rising event: Knock\nknock 2",
                                     "[EVENTS_HUB] rising event: Loudness\nTessane::Loudness",
                                     "[EVENTS_HUB] rising event: DoorBell\nTessane::DoorBell"}));
}

}  // namespace
}  // namespace Tessane
