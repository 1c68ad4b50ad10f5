/*
 * Keeps a list of the game states and reload events that the running client raises, by the short
 * names of their classes, and writes each to the log.
 */
#include "tests/support/client/ClientTest.h"

#include "engine/base/Names.h"
#include "framework/net/connection/GameState.h"

namespace Velmora {

ClientTest::ClientTest(std::string product, Server::WorldSettings world)
    : ShellTest(std::move(product), std::move(world)) {
    RecordStates();
}

void ClientTest::StartAgain() {
    ShellTest::StartAgain();
    // Comes after the restart, so that the listeners are set up for the new client.
    RecordStates();
}

void ClientTest::PutOffVersionCheck() {
    LocalData().NextUpdateReminderTs.Set(GameServices::GetCurrentTimestamp() + 3600);
}

bool ClientTest::WasRaised(std::string_view state) const { return std::ranges::find(_states, state) != _states.end(); }

void ClientTest::RecordStates() {
    // The dereference yields the class of the state itself; typeid of the pointer would name the
    // same type for each state.
    Listen<GameStateEventData>([this](const GameStateEventData& event) { Record(typeid(*event.State)); });
    Listen<StopTutorialEventData>([this] { Record(typeid(StopTutorialEventData)); });
    Listen<PlayerLoggedInEventData>([this] { Record(typeid(PlayerLoggedInEventData)); });
    Listen<RefreshDataEventData>([this] { Record(typeid(RefreshDataEventData)); });
}

void ClientTest::Record(std::type_index state) {
    _states.push_back(ShortNameOf(state));
    Services::Log("STATE").Info(_states.back());
}

}  // namespace Velmora
