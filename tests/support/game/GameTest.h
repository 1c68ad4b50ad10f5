#pragma once
#include "game/model/Root.h"
#include "game/runtime/Game.h"
#include "game/runtime/LocalDataManager.h"
#include "tests/support/framework/ConnectedTest.h"

namespace Velmora {

// A test with a real Game, connected to the local server. No screen answers the game's states, so the test has to run
// the start itself.
//
//     LogIn();
//     Fill(R"({"player": {"en": 5}})");
//     Answer("logged/battle/move", R"({"error": "no"})");
//     Gameplay().BattleActions.Roll(..., Verdict());
//     Settle();
//     EXPECT_THAT(TakeRequests(), ElementsAre(R"(logged/battle/move {"battle_id":12})"));
//     EXPECT_THAT(_verdicts, ElementsAre(false));
class GameTest : public ConnectedTest, public Owner {
protected:
    explicit GameTest(Server::WorldSettings world = Server::LoadWorldSettings());  // the connection is open
    // With a client of the caller's choice, before its first frame.
    explicit GameTest(TessaneInitializer& (*addInitializer)(SceneObject&),
                      Server::WorldSettings world = Server::LoadWorldSettings())
        : ConnectedTest(addInitializer, std::move(world)) {}

    Velmora::Game& Game() { return *Core().GetService<Velmora::Game>(); }
    Velmora::Gameplay& Gameplay() { return Game().Gameplay; }
    LocalDataManager& LocalData() { return *Game().LocalData; }
    Bridge::Root& Data() { return *Game().DataProvider.Data; }
    GameNetworkClient& Client() override { return Game().NetworkClient; }

    // The server makes a player, and the client counts as logged in with that player's token. Of the server's world
    // only the player's id is in the root, so Fill decides what there is. The requests so far are taken.
    void LogIn();

    // Reads the document into the root as a push, and delivers its events.
    void Fill(std::string_view document);

    // From now on the server gives this answer to the task, whatever its world would say. "{}" is a plain success, and
    // "" brings its own answer back. An "error" leaves a line in Problems(), an "ysmg" fails without one.
    void Answer(std::string_view task, std::string_view document = "{}");

    // What the server has received since the last call; Settle first. Each is the task and its own parameters, without
    // "req_id", "platform", "version" and "token": `logged/player/collectgift {"gift_id":5}`, `unlogged/nop {}`.
    std::vector<std::string> TakeRequests();
    std::vector<std::string> TakeTasks();  // the same, the tasks alone

    // For any callback that takes a verdict: notes what it hears in `_verdicts`.
    auto Verdict() {
        return Late([this](bool success) { _verdicts.push_back(success); });
    }
    std::vector<bool> _verdicts;

private:
    std::vector<Server::ReceivedRequest> TakeReceived();

    std::size_t _requestsTaken = 0;
};

}  // namespace Velmora
