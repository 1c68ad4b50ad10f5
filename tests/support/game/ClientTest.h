#pragma once
#include "tests/support/game/GameTest.h"
#include "tests/support/game/WindowlessClient.h"

namespace Velmora {

// A test with a client that finds its way into the game by itself. No frame has run yet when the test begins.
//
//     Settle();  // created and logged in
//     TakeStates();
//     Control("drop");
//     Settle();
//     EXPECT_THAT(TakeStates(), Contains("RefreshDataEventData"));
class ClientTest : public GameTest {
protected:
    explicit ClientTest(TessaneInitializer& (*addInitializer)(SceneObject&) = &AddInitializer<WindowlessClient>);

    void StartAgain();  // another run on the same data folder

    // The game states since the last call, by the names of their classes. Among them are the three events that belong
    // to a reload: StopTutorialEventData, PlayerLoggedInEventData and RefreshDataEventData.
    std::vector<std::string> TakeStates() { return std::exchange(_states, {}); }
    bool WasRaised(std::string_view state) const;  // since the last TakeStates

private:
    void RecordStates();
    void Record(std::type_index state);

    std::vector<std::string> _states;
};

}  // namespace Velmora
