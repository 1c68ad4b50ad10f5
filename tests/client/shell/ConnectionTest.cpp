// The game's start-up against the local server.
#include "client/shell/TessaneInitialization.h"
#include "tests/support/framework/ConnectedTest.h"

namespace Velmora {
namespace {

using namespace testing;

struct ConnectionTest : ConnectedTest {
    ConnectionTest() : ConnectedTest(&AddInitializer<TessaneInitialization>) {}
    GameNetworkClient& Client() override { return Root().Find("App")->Get<TessaneInitialization>()->NetworkClient(); }
};

TEST_F(ConnectionTest, TheGameGreetsTheServerAgainAfterEachKindOfLoss) {
    Settle();
    EXPECT_TRUE(Client().Data().ServerTimestamp.Present());

    Control("drop");
    Settle();

    Control("silence on");
    Control("drop");
    ASSERT_TRUE(StepUntil([this] { return _server.Requests().size() == 3; }));
    Control("silence off");
    _clock->Advance(13);
    Settle();
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("waiting too long for response")));

    Control("refuse 502");
    Control("drop");
    ASSERT_TRUE(StepUntil([this] { return Client().Data().MaintenanceOn.IsServerDown; }));
    Control("refuse 0");
    for (const bool paused : {true, false}) {
        _application->SetPaused(paused);
        Step();
    }
    Settle();

    EXPECT_THAT(_server.Requests(),
                AllOf(SizeIs(5), Each(testing::Field(&Server::ReceivedRequest::Task, "unlogged/nop"))));
    EXPECT_EQ(_server.UpgradeCount(), 6u);
}

}  // namespace
}  // namespace Velmora
