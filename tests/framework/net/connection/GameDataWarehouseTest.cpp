// What becomes of a frame once it has arrived. No socket is needed for that.
#include "framework/net/connection/GameDataWarehouse.h"

#include "framework/net/connection/ConnectionEvents.h"
#include "framework/net/connection/GameState.h"
#include "framework/net/connection/GameStateChanges.h"
#include "tests/support/framework/FrameworkTest.h"

#include <fmt/format.h>

namespace Tessane {
namespace {

using namespace testing;
using Texts = std::vector<std::string>;

// A type of its own gives the fixture something to listen for apart from other int members. Ours
// and Theirs share it, so one listener hears both and only the value tells them apart.
class Score : public Primitive<int> {};

// A document that names "bad" throws while it is being applied, so the cases can show what a
// failure does to its neighbours in the same frame.
struct Unreadable : Primitive<int> {
    void Read(const JsonView&, int) { throw std::runtime_error("unreadable"); }
};

class ScoresRoot : public Model::Root {
public:
    Score Ours, Theirs;
    Unreadable Bad;

protected:
    void List(Members& members) override {
        Model::Root::List(members);
        members("ours", Ours)("theirs", Theirs)("bad", Bad);
    }
};

struct GameDataWarehouseTest : FrameworkTest, IDataUpdateListener {
    GameDataWarehouseTest() {
        _owner.Listen<Score>([this](const Score& score) { Heard.push_back(fmt::format("score {}", score.Value)); });
        _owner.Listen<Model::Error>([this] { Heard.push_back("error member"); });
        _owner.Listen<ErrorEventData>(
            [this](const ErrorEventData& error) { Heard.push_back("text " + error.Message); });
        _owner.Listen<GameStateEventData>(
            [this](const GameStateEventData& state) { Heard.push_back(state.ToString()); });
    }

    // Called while Data still holds the state before the update. The update goes into a copy, so
    // Data stays untouched and the two values can be noted side by side. The cast holds because
    // the fixture hands the warehouse a ScoresRoot.
    void OnDataUpdate(const Document& update, const Model::Root& root) override {
        ScoresRoot after = static_cast<const ScoresRoot&>(root);
        after.Update(update);
        Compared.push_back(fmt::format("{} to {}", Data->Ours.Value, after.Ours.Value));
    }

    // One frame of these documents, and all that follows from it.
    Texts Receive(const Texts& documents) {
        std::string frame;
        // A zero byte and a line feed close each document, so one frame can carry several.
        for (const std::string& document : documents) frame += document + '\0' + '\n';
        Warehouse.OnNetworkDataReceived(ParseFrame(frame, Core().Logger));
        StepFrames(2);
        // The list is handed over and left empty, so the next call reports only its own frame.
        return std::exchange(Heard, {});
    }

    Texts Heard, Compared;
    // Members are made in the order of their declaration, so Data must stand above Warehouse,
    // whose initializer takes it.
    const std::shared_ptr<ScoresRoot> Data = std::make_shared<ScoresRoot>();
    GameStateChanges Changes{_owner.Late([this] { Heard.push_back("stop"); })};
    GameDataWarehouse Warehouse{Core().Logger, _owner.Late([this](NetworkResponseArrived arrived) {
                                    Heard.push_back(fmt::format("{} {}", arrived.ReqId, arrived.Success));
                                }),
                                this, Data};
};

// The cases share one fixture, so values carry over from one to the next. Senders hear once for
// each document, members once for the whole frame: ours goes to 2 and then to 3, yet only "score
// 3" is heard, after both "0 true".
TEST_F(GameDataWarehouseTest, SendersHearFirstThenTheListenersOfEachChangedMember) {
    // One after the other: an error or a request id of an earlier document must not count again.
    const struct {
        // A document without a request id is reported as 0. Either a filled "error" or a filled
        // "ysmg" makes the answer a failure; empty texts do not, though an empty "error" still
        // counts as a changed member.
        Texts Documents, Heard, Problems{};
    } cases[] = {
        {{R"({"req_id":5})", R"({"ours":1})"}, {"5 true", "0 true", "score 1"}},
        {{R"({"ours":2})", R"({"theirs":7,"ours":3})"}, {"0 true", "0 true", "score 3", "score 7"}},
        {{R"({"req_id":6,"ysmg":"Full","ours":4})"}, {"6 false", "text Full", "score 4"}},
        {{R"({"req_id":7,"error":"Bad","ysmg":"Sorry"})", R"({"req_id":8})"},
         {"7 false", "8 true", "State: Tessane::GameStateCritical Error: Bad", "text Sorry", "error member"},
         {"[DATA] game error: Bad"}},
        {{R"({"req_id":9,"error":"","ysmg":""})"}, {"9 true", "error member"}},
        {{R"({"req_id":-1})", R"({"unknown":1})"}, {"0 true"}},
        {{"{}"}, {}, {"[EVENTS_HUB] multiple events is null or empty"}},
        // The listener stumbles over it too.
        {{R"({"ours":5})", R"({"bad":1,"req_id":10})", R"({"req_id":11,"theirs":8})"},
         {"0 true", "10 false", "11 true", "score 5", "score 8"},
         {"std::runtime_error: unreadable", "std::runtime_error: unreadable"}},
        {{R"({"maintenance_on":60})"}, {"0 true", "State: Tessane::GameStateMaintenance"}},
        {{R"({"version_required":"2.0"})"}, {"0 true", "stop", "State: Tessane::GameStateUpdateRequired Error: 2.0"}},
        {{R"({"maintenance_on":0,"version_required":""})"}, {"0 true"}},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(Receive(c.Documents), c.Heard) << c.Documents[0];
        // Read after Receive, which causes the problems, and in each case, so that those of one
        // case are not counted in the next.
        EXPECT_EQ(Problems(), c.Problems) << c.Documents[0];
    }
}

// The second line begins at 1, not 0: the first document is already applied when the listener sees
// the second, although both came in one frame.
TEST_F(GameDataWarehouseTest, TheListenerSeesEachUpdateBesideTheStateBeforeIt) {
    Receive({R"({"ours":1})", R"({"ours":5})"});
    EXPECT_THAT(Compared, ElementsAre("0 to 1", "1 to 5"));
}

// Only "score 1" may be heard. A "score 9" would mean that the client's own change was still
// marked as news when the answer came.
TEST_F(GameDataWarehouseTest, WhatTheClientHasWrittenIsNotAnnouncedWithTheNextAnswer) {
    Data->Update(R"({"theirs":9})");
    EXPECT_THAT(Receive({R"({"ours":1})"}), ElementsAre("0 true", "score 1"));
}

TEST_F(GameDataWarehouseTest, TheServersTimeGoesOnWithTheLocalClockUntilTheRootIsCleared) {
    _clock->SetUnixTime(900);
    EXPECT_EQ(Data->ServerTimestamp.GetCurrentTimestamp(), 900);
    // At local time 900 the server says 1000, a lead of 100 seconds. Ten seconds later the local
    // 910 gives 1010. The maintenance end is counted on the local clock, 900 + 60 = 960.
    Receive({R"({"ts":1000,"maintenance_on":60})"});
    _clock->Advance(10);
    // A document without "ts", or with null, zero or a negative one, leaves the lead of 100 as it
    // is.
    Receive({R"({"ours":1})", R"({"ts":null})", R"({"ts":0})", R"({"ts":-5})"});
    EXPECT_EQ(Data->ServerTimestamp.GetCurrentTimestamp(), 1010);
    EXPECT_EQ(Data->MaintenanceOn.EndTimestamp(), 960);

    Data->MaintenanceOn.IsServerDown = true;
    Data->Clear();
    // The lead is gone after Clear, so the local 910 shows through.
    EXPECT_EQ(Data->ServerTimestamp.GetCurrentTimestamp(), 910);
    EXPECT_FALSE(Data->MaintenanceOn.IsServerDown);
}

}  // namespace
}  // namespace Tessane
