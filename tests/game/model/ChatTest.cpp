/*
 * Feeds JSON updates to the model's root and checks how chat messages are sorted into
 * conversations, counted, trimmed, pinned and translated. A message's key carries its time in
 * nanoseconds, and most checks name a message by that number, with 0 for a missing one. The tests
 * about conversations share one set of messages with small numbers as times. The root keeps its
 * state from one update to the next, so the order of updates matters.
 */
#include "game/model/Root.h"

#include <gtest/gtest.h>

namespace Velmora {
namespace {

constexpr std::int64_t Me = 42;

class ChatModelTest : public testing::Test {
protected:
    static std::uint64_t TimeOf(const std::shared_ptr<Bridge::ChatEntry>& entry) {
        return entry ? entry->Id.TimestampNano : 0;
    }

    // Messages 10 to 12 belong to the own guild, 20 and 21 to opponent 9, 5 to opponent 6, 30 to a
    // tournament and 40 to 42 to event 9. 12 is written by Me and is sent before 10, so the order
    // sent is not the order of time.
    void SendConversations() {
        _root.Update(R"({"chat": {
            "_12": {"p": 42}, "_10": {"p": 7, "g2": 0, "be": 0}, "_11": {"p": 7},
            "_21": {"p": 8, "g2": 9}, "_20": {"p": 8, "g2": 9, "it": false},
            "_5":  {"p": 8, "g2": 6},
            "_30": {"p": 8, "g2": 9, "it": true},
            "_40": {"p": 7, "g2": 0, "be": 9}, "_41": {"p": 8, "g2": 9, "be": 9, "it": true}, "_42": {"be": 9}}})");
    }

    Bridge::Root _root;
};

TEST_F(ChatModelTest, EachConversationHasItsOwnMessagesOldestFirst) {
    SendConversations();
    // An event's messages stay out of the guild and tournament conversations even when they carry
    // those fields. Where a filter names both guild 6 and event 9, the guild decides; a filter
    // that names nothing finds nothing.
    const struct {
        ChatFilter Conversation;
        std::vector<std::uint64_t> Times;
    } cases[] = {{{.OtherGuildId = 0}, {10, 11, 12}},
                 {{.OtherGuildId = 9}, {20, 21}},
                 {{.OtherGuildId = 9, .IsTournament = true}, {30}},
                 {{.EventId = 9}, {40, 41, 42}},
                 {{.EventId = 0}, {10}},
                 {{.OtherGuildId = 6, .EventId = 9}, {5}},
                 {{.OtherGuildId = 77}, {}},
                 {{}, {}}};
    for (const auto& c : cases) {
        std::vector<std::uint64_t> times;
        for (const auto& entry : _root.Chat.GetAll(c.Conversation)) times.push_back(TimeOf(entry));
        EXPECT_EQ(times, c.Times);
        EXPECT_EQ(TimeOf(_root.Chat.GetLastMessage(c.Conversation)), c.Times.empty() ? 0 : c.Times.back());
    }
}

TEST_F(ChatModelTest, TheLastMessageOfAllLeavesOutEventsAndTournaments) {
    EXPECT_FALSE(_root.Chat.GetAnyLastMessage(6, 9));
    SendConversations();
    // The own guild takes part without being named, so 12 is the answer here. 30 and 40 to 42 are
    // later but are left out.
    EXPECT_EQ(TimeOf(_root.Chat.GetAnyLastMessage({}, 0)), 12u);
    EXPECT_EQ(TimeOf(_root.Chat.GetAnyLastMessage(6, {})), 12u);
    EXPECT_EQ(TimeOf(_root.Chat.GetAnyLastMessage(9, 6)), 21u);
    EXPECT_EQ(TimeOf(_root.Chat.GetAnyLastMessage(6, 9)), 21u);
}

TEST_F(ChatModelTest, UnreadIsWhatOthersWroteBehindTheMarkOfItsConversation) {
    SendConversations();
    // A guild's mark serves its tournament too, while events have marks of their own. In the last
    // case 2 of the own guild, 2 of guild 9, 1 of guild 6, 3 of the event and 1 of the tournament
    // make 9.
    const struct {
        const char* What;
        ChatReadMarks Guilds, Events;
        std::optional<std::int64_t> Guild1, Guild2, Event, Tournament;
        int Unread;
    } cases[] = {{"the own guild, without my message", {}, {}, {}, {}, {}, {}, 2},
                 {"at the mark is read", {{0, 10}}, {}, {}, {}, {}, {}, 1},
                 {"0 names nothing", {}, {}, 0, 0, 0, 0, 2},
                 {"two opponents", {{0, 11}}, {}, 9, 6, {}, {}, 3},
                 {"an opponent's mark", {{0, 11}, {9, 20}}, {{9, 99}}, {}, 9, {}, {}, 1},
                 {"an event's mark", {{0, 11}, {9, 99}}, {{9, 40}}, {}, {}, 9, {}, 2},
                 {"a tournament", {{0, 11}}, {{9, 99}}, {}, {}, {}, 9, 1},
                 {"a tournament's mark", {{0, 11}, {9, 30}}, {}, {}, {}, {}, 9, 0},
                 {"all", {}, {}, 9, 6, 9, 9, 9}};
    for (const auto& c : cases)
        EXPECT_EQ(
            _root.Chat.GetAnyUnreadMessagesCount(c.Guilds, c.Events, c.Guild1, c.Guild2, c.Event, Me, c.Tournament),
            c.Unread)
            << c.What;
}

TEST_F(ChatModelTest, NoMessageIsMissingAmongThoseThatAreHere) {
    const ChatFilter own{.OtherGuildId = 0}, opponent{.OtherGuildId = 9};
    const struct {
        const char* What;
        std::vector<std::string> News;
        std::vector<std::uint64_t> Own, Opponents;
    } cases[] = {
        {"nothing new", {R"({"_11": {}, "_12": {}, "_21": {"g2": 9}})"}, {10, 11, 12}, {20, 21}},
        {"a page that reaches back", {R"({"_12": {}, "_50": {}})", R"({"_51": {}})"}, {10, 11, 12, 50, 51}, {20, 21}},
        {"a page that does not", {R"({"_50": {}, "_51": {}})", R"({"_52": {}})"}, {50, 51, 52}, {20, 21}},
        {"a push before the page", {R"({"_52": {}})", R"({"_50": {}, "_51": {}, "_52": {}})"}, {50, 51, 52}, {20, 21}},
        {"of two conversations", {R"({"_12": {}, "_50": {}, "_49": {"g2": 9}})"}, {10, 11, 12, 50}, {49}}};
    for (const auto& c : cases) {
        _root.Clear();
        SendConversations();
        // From here on, news of a conversation either meets a message already held, such as 12,
        // and the older ones stay, or it does not, and they are dropped because some in between
        // may be missing. The two conversations are judged apart: in the last case the own guild
        // keeps 10 to 12 while the opponent's 20 and 21 give way to 49.
        _root.Chat.ExpectGap();
        for (const std::string& news : c.News) _root.Update(R"({"chat": )" + news + "}");
        const auto timesOf = [this](const ChatFilter& conversation) {
            std::vector<std::uint64_t> times;
            for (const auto& entry : _root.Chat.GetAll(conversation)) times.push_back(TimeOf(entry));
            return times;
        };
        EXPECT_EQ(timesOf(own), c.Own) << c.What;
        EXPECT_EQ(timesOf(opponent), c.Opponents) << c.What;
    }
}

TEST_F(ChatModelTest, AMessageTakesItsTimeFromItsKey) {
    // One or two leading underscores are dropped from the key. Text that is not a plain number, or
    // exceeds 64 bits as twenty nines do, gives time 0. The fraction of a second is cut off, not
    // rounded.
    const struct {
        std::string Sent, Key;
        std::uint64_t Nano;
        std::int64_t Seconds;
    } cases[] = {{"_1700000000999999999", "1700000000999999999", 1700000000999999999, 1700000000},
                 {"__1700000000999999999", "1700000000999999999", 1700000000999999999, 1700000000},
                 {"_12x", "12x", 0, 0},
                 {"_-5", "-5", 0, 0},
                 {"_99999999999999999999", "99999999999999999999", 0, 0},
                 {"_", "", 0, 0},
                 {"", "", 0, 0}};
    for (const auto& c : cases) {
        _root.Update(R"({"chat": {")" + c.Sent + R"(": {}}})");
        const ChatKey id = _root.Chat.Find(c.Sent)->Id;
        EXPECT_EQ(std::tuple(id.Key, id.TimestampNano, id.TimestampSeconds()), std::tuple(c.Key, c.Nano, c.Seconds));
    }
}

TEST_F(ChatModelTest, TheKindComesAsANumberOrAName) {
    _root.Update(R"({"chat": {"_1": {"t": 5}, "_2": {"t": "critINFO"}}})");
    EXPECT_EQ(_root.Chat.Find("_1")->Type.Value, ChatMessageType::DeputyAll);
    EXPECT_EQ(_root.Chat.Find("_2")->Type.Value, ChatMessageType::CritInfo);
}

TEST_F(ChatModelTest, SharedTextsGiveWhatCanBeRead) {
    // The crit form has a number before the name and the line form does not, so in the first case
    // the name is Ann in the one and 5 in the other. An unreadable number becomes 0 and reading
    // goes on. The battle id may exceed 32 bits, the line index may not.
    const struct {
        const char* Text;
        ChatShareInfo AsCrit, AsLine;
    } cases[] = {
        {"123,2,5,Ann,77", {123, 2, 5, "Ann", 77}, {123, 2, 0, "5", 0}},
        {"5000000000,2,Ann,6000000000", {5000000000, 2, 0, "6000000000"}, {5000000000, 2, 0, "Ann", 6000000000}},
        {"123,2,", {123, 2}, {123, 2, 0, ""}},
        {"123", {123}, {123}},
        {"one,2,three,,five", {0, 2, 0, ""}, {0, 2, 0, "three"}},
        {"1,5000000000", {1}, {1}},
        {"", {}, {}}};
    for (const auto& c : cases) {
        Bridge::ChatEntry entry;
        entry.Message.Set(c.Text);
        EXPECT_EQ(entry.GetCritShareInfoMessage(), c.AsCrit) << c.Text;
        EXPECT_EQ(entry.GetLineShareInfoMessage(), c.AsLine) << c.Text;
        EXPECT_EQ(entry.GetShareInfoMessage(), (ChatShareInfo{c.AsLine.BattleId, c.AsLine.LineIndex})) << c.Text;
    }
}

TEST_F(ChatModelTest, APinnedMessageGoesWhenAnUpdateLeavesItOut) {
    // The updates build on each other. 30 is given rather than 20, an edit without a pin field
    // leaves 10 pinned, and a later 50 with pin 0 means no pinned message although 40 has a pin.
    const std::pair<std::string, std::uint64_t> updates[] = {{R"({"_30": {"pin": 1}, "_20": {"pin": 2}})", 30},
                                                             {R"({"_10": {"pin": 3}})", 10},
                                                             {R"({"_10": {"msg": "edited"}})", 10},
                                                             {"{}", 0},
                                                             {R"({"_40": {"pin": 4}, "_50": {"pin": 0}})", 0},
                                                             {R"({"_40": {"pin": 4}})", 40},
                                                             {"[]", 0}};
    for (const auto& [sent, pinned] : updates) {
        _root.Update(R"({"chat_pinned": )" + sent + "}");
        EXPECT_EQ(TimeOf(_root.ChatPinnedMessage.Get()), pinned) << sent;
    }
}

TEST_F(ChatModelTest, ATranslationIsFoundByTheTimeOfItsMessage) {
    // The keys __7 and _7 differ as text but both give time 7, which is what joins the message to
    // its translation.
    _root.Update(R"({"chat": {"__7": {"msg": "Hallo"}, "_8": {}}, "translated_chat": {"_7": {"msg": "Hello"}}})");
    EXPECT_EQ(_root.TranslatedChat.GetTranslated(*_root.Chat.Find("__7"))->Message.Value, "Hello");
    EXPECT_FALSE(_root.TranslatedChat.GetTranslated(*_root.Chat.Find("_8")));
}

}  // namespace
}  // namespace Velmora
