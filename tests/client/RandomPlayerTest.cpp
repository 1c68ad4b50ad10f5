// Walks of players who tap at random, each with a seed of its own. For longer ones, from other seeds on:
//
//     RANDOM_STEPS=3000 RANDOM_SEED=7 SHOW_LOG=1 ./test RandomPlayer
#include "tests/support/client/RandomPlayer.h"

#include "localserver/world/PlayedWorld.h"
#include "localserver/world/Subject.h"

#include <boost/json.hpp>
#include <unistd.h>

namespace Velmora {
namespace {

using namespace testing;

constexpr int Stretch = 250;

std::optional<int> Variable(const char* name) {
    const char* value = std::getenv(name);
    return value ? std::optional(std::stoi(value)) : std::nullopt;
}

// With an odd seed the player begins in a guild; with an even one they have to find one. Two seeds of four get the
// other designs.
Server::WorldSettings WorldOf(const std::string& product, int seed) {
    Server::WorldSettings world = Server::PlayedWorld(product);
    world.NewPlayersHaveGuild = seed % 2 != 0;
    if (seed % 4 >= 2) world.Figures["OtherDesigns"] = 1;
    return world;
}

class RandomPlayerTest : public RandomPlayer, public WithParamInterface<std::tuple<std::string, int>> {
protected:
    RandomPlayerTest()
        : RandomPlayerTest(std::get<0>(GetParam()), Variable("RANDOM_SEED").value_or(1) + std::get<1>(GetParam())) {}

    const bool _beginsWithTutorial;

private:
    RandomPlayerTest(const std::string& product, int seed)
        : RandomPlayer(product, seed, WorldOf(product, seed)), _beginsWithTutorial(seed % 4 == 0) {}
};

TEST_P(RandomPlayerTest, MeetsNoFaultAndFindsHome) {
    const auto steps = Variable("RANDOM_STEPS");
    if (steps) alarm(0);  // whoever asks for more has the time
    if (_beginsWithTutorial) Walk(Stretch);
    _server.Control("tutorial 999");
    if (_beginsWithTutorial) StartAgain();
    for (int left = steps.value_or(Stretch); left > 0; left -= Stretch) {
        Walk(std::min(Stretch, left));
        ASSERT_TRUE(FindsHome()) << LastDeeds();
        PrintFigures();
    }
    PrintUnreached();
}

INSTANTIATE_TEST_SUITE_P(Products, RandomPlayerTest, Combine(Values("velmora", "kestrow"), Range(0, 4)),
                         [](const auto& walk) {
                             return std::get<0>(walk.param) + std::to_string(std::get<1>(walk.param));
                         });

// ---- A server that leaves something out

struct LeftOut {
    std::string Member;
};

void LeaveOut(const Server::Call& call, Server::Document& answer) {
    answer.stable_erase(call.World.State<LeftOut>().Member);
}

bool ChooseLeftOut(Server::World& world, std::string_view member, std::int64_t) {
    world.State<LeftOut>().Member = member;
    return true;
}

const Server::Registered leaveOut{{.Stage = Server::Stage::Last,
                                   .Additions = {{Server::LoginTask, LeaveOut}, {Server::StaticDataTask, LeaveOut}},
                                   .Controls = {{"leaveout <member>", ChooseLeftOut}}}};

// All members of the two answers, except the number by which the client knows an answer.
std::set<std::string> MembersOfAnswers(const Server::WorldSettings& settings) {
    constexpr std::int64_t now = 1'700'000'000;
    Server::World world(settings, {}, now);
    const std::string token = world.AddPlayer(now).Token;
    std::set<std::string> members;
    for (const std::string_view task : {Server::StaticDataTask, Server::LoginTask})
        for (const auto& member : world.Answer({{"task", task}, {"token", token}}, now)) members.insert(member.key());
    members.erase("req_id");
    return members;
}

// The members are dealt out to several tests, and these to the products.
struct IncompleteAnswersTest : RandomPlayer, WithParamInterface<int> {
    static constexpr int Parts = 4;
    IncompleteAnswersTest() : RandomPlayer(Product(), GetParam(), WorldOf(Product(), 1)) {}
    static std::string Product() { return GetParam() % 2 == 0 ? "velmora" : "kestrow"; }
};

TEST_P(IncompleteAnswersTest, NeitherBreakTheGameNorRestartItWithoutEnd) {
    _mindsErrors = false;
    _server.Control("tutorial 999");
    PlayAsGuest();
    ASSERT_TRUE(FindsHome());
    int place = 0;
    for (const std::string& member : MembersOfAnswers(WorldOf(_product, 1))) {
        if (place++ % Parts != GetParam()) continue;
        SCOPED_TRACE("without " + member);
        _server.Control("leaveout " + member);
        Gameplay().GameActions.Restart();
        Walk(12);

        const std::size_t before = _server.UpgradeCount();
        StepSeconds(20);
        EXPECT_LE(_server.UpgradeCount(), before + 2);
    }
}

INSTANTIATE_TEST_SUITE_P(Parts, IncompleteAnswersTest, Range(0, IncompleteAnswersTest::Parts));

}  // namespace
}  // namespace Velmora
