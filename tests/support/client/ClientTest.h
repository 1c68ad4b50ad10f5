#pragma once
#include "tests/support/client/ShellTest.h"

namespace Velmora {

// A test of the real client that records and logs the game states. No frame has run yet when the test begins.
//
//     GoHome();
//     TakeStates();
//     Control("drop");
//     Settle();
//     EXPECT_THAT(TakeStates(), Contains("RefreshDataEventData"));
class ClientTest : public ShellTest {
protected:
    explicit ClientTest(std::string product = "velmora", Server::WorldSettings world = Server::LoadWorldSettings());

    void StartAgain() override;
    void PutOffVersionCheck();  // or the home screen adds that request to every reload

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
