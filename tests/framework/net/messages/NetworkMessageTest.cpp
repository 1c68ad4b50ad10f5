/*
 * Checks the JSON text that a message becomes: its fixed fields, the order of its parameters and
 * the way values are written. Messages get parameters through Add, AddIf and AnalyticsParameters,
 * and ToJson puts them between the request id and the task. Whole texts are compared, so a change
 * of order fails as well.
 */
#include "framework/net/messages/AnalyticsParameters.h"
#include "tests/support/framework/FrameworkTest.h"

#include <map>

namespace Tessane {
namespace {

using NetworkMessageTest = FrameworkTest;
using testing::ElementsAre;

std::string Envelope(int id, const std::string& rest) {
    return R"({"req_id":)" + std::to_string(id) + "," + rest + "}";
}

TEST_F(NetworkMessageTest, TheEnvelopeKeepsItsOrder) {
    // Ids are given out one by one as messages are made, which is why the three declarations must
    // keep their order for the Id() + 1 and + 2 below.
    LoggedMessage move("battle/move");
    UnLoggedMessage files("getfilesinfo");
    const NetworkMessage chat("chat");

    AnalyticsParameters analytics;
    analytics.StartDuration.Set(1);
    // The later value replaces the 1, and it is too large for 32 bits.
    analytics.StartDuration.Set(5'000'000'000);
    move.Add("line", 3);
    move.Add("token", "abc");
    analytics.AddToMessage(move);
    files.Add("version", "1");
    // A name added again takes the new value but keeps its first place, so the platform stays in
    // front.
    files.Add("platform", "Android");
    files.Add("quality", 2);
    files.Add("version", "2");
    // Adds nothing, since the launch time has already gone with move.
    analytics.AddToMessage(files);

    EXPECT_EQ(move.ToJson(), Envelope(move.Id(), R"("platform":"android","line":3,"token":"abc",)"
                                                 R"("launch_time":5000000000,"task":"logged/battle/move")"));
    EXPECT_EQ(files.ToJson(), Envelope(move.Id() + 1, R"("platform":"Android","version":"2","quality":2,)"
                                                      R"("task":"unlogged/getfilesinfo")"));
    EXPECT_EQ(chat.ToJson(), Envelope(move.Id() + 2, R"("platform":"android","task":"chat")"));
    EXPECT_EQ(chat.GetFullMessageName(), "/chat");
}

// The task normally comes last. A parameter of that name fixes its place before "line", but the
// value is still the message's own.
TEST_F(NetworkMessageTest, AParameterNamedTaskKeepsItsPlaceButNotItsValue) {
    LoggedMessage message("chat");
    message.Add("task", "other");
    message.Add("line", 3);
    EXPECT_EQ(message.ToJson(), Envelope(message.Id(), R"("platform":"android","task":"logged/chat","line":3)"));
}

TEST_F(NetworkMessageTest, EveryLetterComesBackAsItWasWritten) {
    for (int letter = 0; letter < 128; ++letter) {
        const std::string text{'a', static_cast<char>(letter), 'b'};
        EXPECT_EQ(Json::FromText<std::string>(Json::ToText(text)), text) << letter;
    }
    // A byte that is not valid UTF-8 is written as "|".
    EXPECT_EQ(Json::ToText("a\xff"), R"("a|")");
}

// AddIf leaves out an empty optional silently. Add leaves it out too but notes a problem, as it
// does for an empty name. The word "null" remains a quoted text, and the int keys of a map become
// texts.
TEST_F(NetworkMessageTest, WritesEveryKindOfValueAndRefusesWhatIsMissing) {
    NetworkMessage message("test");
    message.Add("text", std::string("\"ż\"\n\xff{"));
    message.Add("word", "null");
    message.AddIf("id", std::optional(UINT64_MAX));
    message.Add("flags", std::vector{true, false});
    message.Add("map", std::map<int, std::vector<double>>{{1, {0.5}}, {2, {}}});
    message.AddIf("optional", std::optional<int>());
    message.Add("lang", std::optional<std::string>());
    message.Add("", 1);

    EXPECT_EQ(
        message.ToJson(),
        Envelope(message.Id(), R"("platform":"android","text":"\"ż\"\n|{","word":"null","id":18446744073709551615,)"
                               R"("flags":[true,false],"map":{"1":[0.5],"2":[]},"task":"test")"));
    EXPECT_THAT(Problems(), ElementsAre("empty param lang addition in test", "empty param addition in test"));
}

}  // namespace
}  // namespace Tessane
