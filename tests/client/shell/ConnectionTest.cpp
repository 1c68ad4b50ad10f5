// The game's start-up against the local server.
#include "client/shell/TessaneInitialization.h"
#include "game/model/Root.h"
#include "game/runtime/LocalDataManager.h"
#include "tests/support/framework/ConnectedTest.h"

namespace Velmora {
namespace {

using namespace testing;

// Starts the game with its own initializer and hands the base fixture the game's network client,
// which exists only once the Game service does.
struct ConnectionTest : ConnectedTest {
    ConnectionTest() : ConnectedTest(&AddInitializer<TessaneInitialization>) {}
    GameNetworkClient& Client() override { return Core().GetService<Game>()->NetworkClient; }
};

TEST_F(ConnectionTest, TheGameConnectsAndItsServicesAreFound) {
    Settle();
    // Goes through the server, so the id below proves the whole way from the connection to the
    // data.
    Control(R"(push {"player": {"id": 42}})");

    EXPECT_EQ(Core().GetService<DataProvider>()->Data->Player.Id.Value, 42);
    EXPECT_TRUE(Core().HasService<Gameplay>());
    EXPECT_TRUE(Core().HasService<DeepLinks>());
    EXPECT_TRUE(Core().HasService<AnalyticsParameters>());
}

TEST_F(ConnectionTest, AQuitInTheMidstOfAReloadKeepsTheSettings) {
    Settle();
    Core().GetService<Game>()->Restart();
    // Written while the reload is under way. Restart() follows without a wait, so the token has to
    // survive a reload that has not finished.
    Core().GetService<LocalDataManager>()->Token.Set("secret");

    Restart();
    EXPECT_EQ(Core().GetService<LocalDataManager>()->Token.Get(), "secret");
}

}  // namespace
}  // namespace Velmora
