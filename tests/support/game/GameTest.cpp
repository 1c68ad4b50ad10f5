/*
 * Drives the game against the local server and reports the requests that the server received. Fill
 * and Answer steer the server with control commands. TakeRequests and TakeTasks share one count of
 * requests already taken, so what one of them returns is gone for the other.
 */
#include "tests/support/game/GameTest.h"

#include "tests/support/game/GameInitializer.h"

#include <boost/json.hpp>

namespace Velmora {

GameTest::GameTest(Server::WorldSettings world) : ConnectedTest(&AddInitializer<GameInitializer>, std::move(world)) {
    Settle();
}

void GameTest::LogIn() {
    Client().SendMessage(UnLoggedMessage("createplayer"));
    Settle();
    // Doubled braces are literal ones for fmt: id 7 gives {"player": {"id": 7}}. The id is read
    // after Settle, once the player has been created.
    Fill(fmt::format(R"({{"player": {{"id": {}}}}})", Data().Login.Id.Value));
    Gameplay().PlayerLoggedIn = true;
    ASSERT_TRUE(Game().IsPlayerLoggedIn());
    TakeReceived();
}

void GameTest::Fill(std::string_view document) {
    Control(fmt::format("push {}", document));
    Step();
}

void GameTest::Answer(std::string_view task, std::string_view document) {
    Control(document.empty() ? fmt::format("answer {}", task) : fmt::format("answer {} {}", task, document));
}

std::vector<std::string> GameTest::TakeRequests() {
    std::vector<std::string> requests;
    for (const Server::ReceivedRequest& request : TakeReceived()) {
        const boost::json::value document = boost::json::parse(request.Document);
        // Keeps the parameters in the order they were sent, which an expected text has to match.
        boost::json::object own;
        for (const auto& [key, value] : document.as_object())
            if (key != "task" && key != "req_id" && key != "platform" && key != "version" && key != "token")
                own[key] = value;
        requests.push_back(request.Task + " " + boost::json::serialize(own));
    }
    return requests;
}

std::vector<std::string> GameTest::TakeTasks() {
    std::vector<std::string> tasks;
    for (const Server::ReceivedRequest& request : TakeReceived()) tasks.push_back(request.Task);
    return tasks;
}

std::vector<Server::ReceivedRequest> GameTest::TakeReceived() {
    std::vector<Server::ReceivedRequest> requests = _server.Requests();
    // With 3 requests taken before and 5 now, exchange stores 5 and returns 3, so the first 3 are
    // erased and 2 remain. This relies on the server's list never getting shorter.
    requests.erase(requests.begin(), requests.begin() + std::exchange(_requestsTaken, requests.size()));
    return requests;
}

}  // namespace Velmora
