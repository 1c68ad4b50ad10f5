#include "game/model/DeepLinks.h"

#include "framework/ui/ITutorialState.h"
#include "game/model/DataProvider.h"
#include "game/model/Root.h"
#include "tests/support/framework/FrameworkTest.h"

#include <gmock/gmock.h>

namespace Velmora {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct Tutorial : Owner, ITutorialState {
    std::optional<TutorialProgress> Progress() const override { return {}; }
    bool IsAnyTutorialActive() const override { return IsActive; }
    bool IsActive = false;
};

struct Sender : Owner {
    std::vector<std::string> Requests;
    DeepLinks Links{Late([this] { Requests.push_back(Links.GetLinksString()); })};
};

class DeepLinksTest : public FrameworkTest {
protected:
    DeepLinksTest() {
        Core().AddService(&_provider);
        Core().AddService<ITutorialState>(&_tutorial);
    }

    DataProvider _provider{std::make_shared<Bridge::Root>()};
    Tutorial _tutorial;
    Sender _sender;
    DeepLinks& _links = _sender.Links;
};

TEST_F(DeepLinksTest, EachLinkIsTakenOnce) {
    TakeLog();
    for (const char* link : {"b", "", "a", "b"}) _links.Add("start", link);
    EXPECT_EQ(_links.LinksCount(), 2);
    EXPECT_THAT(TakeLog(), ElementsAre("added deep link (from start): b", "added deep link (from start): a"));

    _links.SetLoggedIn(true);
    _links.Clear(2);
    _links.Add("resume", "a");
    _links.Add("resume", "c");
    EXPECT_THAT(_sender.Requests, ElementsAre("b;a", "c"));
}

TEST_F(DeepLinksTest, LinksWaitWhileAnythingIsInTheWay) {
    _links.Add("start", "a");

    _provider.Data->Update(R"({"maintenance_on": 60})");
    _links.SetLoggedIn(true);
    _provider.Data->Update(R"({"maintenance_on": 0})");

    _tutorial.IsActive = true;
    _links.SendDeepLinks();
    _tutorial.IsActive = false;

    Core().RemoveService<ITutorialState>();
    _links.SendDeepLinks();
    Core().AddService<ITutorialState>(&_tutorial);

    _links.SetLoggedIn(false);
    _links.SendDeepLinks();
    EXPECT_THAT(_sender.Requests, IsEmpty());

    _links.SetLoggedIn(true);
    EXPECT_THAT(_sender.Requests, ElementsAre("a"));
}

}  // namespace
}  // namespace Velmora
