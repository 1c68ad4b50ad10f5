#pragma once
#include "tests/support/client/ClientTest.h"

namespace Velmora {

// Do this, until that, within so many seconds of the world's time.
struct RoadStep {
    std::string Name;
    std::function<void()> Do{};  // none: the client or the world goes on by itself
    std::function<bool()> Until;
    std::vector<std::string> States{};  // all that TakeStates must give by then
    int Seconds = 10;
    int Leap = 0;  // for a long wait: the seconds between two looks. 0 plays every frame
};

// The road: what a new player does and meets, from the first start to the end of a season. A step whose screen
// exists taps; the others call the actions that their screens will call.
class RoadTest : public ClientTest {
protected:
    using ClientTest::ClientTest;

    std::vector<RoadStep> Road();
    std::vector<RoadStep> SignIn();     // a second way in, by the games service, as far as the home screen
    std::vector<RoadStep> BossEvent();  // from the home screen and back, in a world WithEvents

    std::vector<RoadStep> TournamentLine();  // from the home screen and back, in a world WithEvents

    // Logs each step, and ends at the first that fails, with its name.
    testing::AssertionResult Play(const std::vector<RoadStep>& steps);

    // Moves the clock of client and server, and returns when the client has heard of all that fell due.
    void PassTime(int seconds);

    std::int64_t Now() { return Data().ServerTimestamp.GetCurrentTimestamp(); }
    std::int64_t OpponentsScore();  // over all battles that the client knows

private:
    std::vector<RoadStep> WayIn(), Rolls(), Waits(), Purchase(), Rewards(), Interruptions(), EndOfBattle();
    std::vector<RoadStep> SeasonPass(), EndOfSeason();
    RoadStep RollStep(RollSlotType symbol, std::function<bool()> hasEffect);

    bool Await(const RoadStep& step);
    void OpenLine(int place);        // of the battle in the home screen's list
    bool Roll(RollSlotType symbol);  // true when its move has come; the dice still spin then
    void FinishRoll();               // taps through crit and level-up, until the button is free

    const Bridge::Battle& Battle();

    std::int64_t _battleId = 0;  // the open one
    int _line = 0;
    bool _isAnswered = false;  // falls with each step
    std::int64_t _before = 0;  // what the step's `Until` compares with
};

}  // namespace Velmora
