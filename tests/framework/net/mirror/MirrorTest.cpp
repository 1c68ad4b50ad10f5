// What needs no game. The rest of the mirror is tested on the game's entities, in tests/game/model/MirrorTest.cpp.
#include "framework/net/mirror/Tree.h"
#include "tests/support/engine/EngineTest.h"

#include <fmt/format.h>
#include <random>

namespace Tessane {

namespace {

using testing::ElementsAre;

template <class T>
T Converted(std::string_view json) {
    // The Document lives until the end of this statement, long enough for the value to be copied
    // out of it.
    return Document(json).Root().As<T>();
}

// Lasting has a Clear that does nothing. Its value survives only if the root's Clear calls the
// member through its own class and not through Primitive. The key is the largest 64-bit number, to
// show that keys keep their full range.
TEST(Mirror, CallsTheClearOfAMembersOwnClass) {
    struct Lasting : Primitive<int> {
        void Clear() {}
    };
    struct TestRoot : Mirror {
        void List(Members& members) override { members("lasting", Kept)("promo", Promo); }
        Lasting Kept;
        Map<std::uint64_t, Primitive<int>> Promo;
    } root;
    root.Update(R"({"lasting": 1, "promo": {"18446744073709551615": -5}})");
    EXPECT_EQ(ToJson(root), R"({"lasting":1,"promo":{"18446744073709551615":-5}})");
    root.Clear();
    EXPECT_EQ(ToJson(root), R"({"lasting":1})");
}

// A map read from "{}" has had no entry to make room for, so the first Add and the lookup before
// it start from nothing.
TEST(Mirror, GrowsAMapThatArrivedEmpty) {
    Map<int, int> map;
    map.Read(Document("{}").Root(), 1);
    for (int id = 0; id < 20; ++id) {
        ASSERT_FALSE(map.Contains(id));
        map.Add(id);
    }
    EXPECT_EQ(map.Size(), 20u);
}

TEST(Mirror, KeepsTheOrderOfAMapThroughManyRemovals) {
    Map<int, int> map;
    std::vector<int> expected;
    std::mt19937 random(1);
    // A plain vector follows the same steps as the model. With only 12 ids, many steps meet an id
    // that is already there or already gone.
    for (int step = 0; step < 2000; ++step) {
        const int id = static_cast<int>(random() % 12);
        if (random() % 2) {
            map.Remove(id);
            std::erase(expected, id);
        } else {
            map.Read(Document(fmt::format(R"({{"{0}": {0}}})", id)).Root(), 1);
            // Reading an id that is present must leave it in its place, so the model appends only
            // new ones. An id that was removed and read again goes to the end.
            if (std::ranges::count(expected, id) == 0) expected.push_back(id);
        }
        std::vector<int> values;
        for (const auto& value : Map(map).Values()) values.push_back(*value);
        ASSERT_EQ(values, expected);
        ASSERT_EQ(map.Size(), expected.size());
        for (const int kept : expected) ASSERT_EQ(*map.Find(kept), kept);
    }
    // Removes entries from the map the loop is running over, and none may be skipped.
    for (const auto& [id, value] : map) map.Remove(id);
    EXPECT_TRUE(map.Empty());
}

// Listeners need the engine's event machinery, which the plain tests of this suite do without.
struct MirrorListeners : EngineTest {};

TEST_F(MirrorListeners, HearOfEachChangeBehindOnUpdateAndChildrenFirst) {
    struct Watched : Entity {
        void List(Members& members) override { members("slots", Slots); }
        void OnUpdate(Change change) override {
            Heard.push_back(change == Change::Arrived   ? "arrived"
                            : change == Change::Updated ? "updated"
                                                        : "by client");
        }
        Array<int> Slots;
        std::vector<std::string> Heard;
    } move;
    // Both listeners write to the list that OnUpdate uses, so one sequence shows the order among
    // all three.
    _owner.Listen(move.AfterUpdateEvent(), [&] { move.Heard.push_back("move"); });
    _owner.Listen(move.Slots.AfterUpdateEvent(), [&] { move.Heard.push_back("slots"); });

    move.Read(Document(R"({"slots": [1]})").Root(), 1);
    // A list is no content for an entity and is passed over without a sound. The "updated" below
    // comes from the "{}" that follows.
    move.Read(Document("[]").Root(), 2);
    move.Read(Document("{}").Root(), 3);
    // A change made directly on a member is heard by that member's listeners alone, not by those
    // of the entity around it.
    move.Slots.Set({});
    EXPECT_THAT(std::exchange(move.Heard, {}), ElementsAre("slots", "arrived", "move", "updated", "move", "slots"));
    // Clear counts as a change by the client, and the next read is an arrival again, even from an
    // empty object.
    move.Clear();
    move.Read(Document("{}").Root(), 4);
    EXPECT_THAT(move.Heard, ElementsAre("slots", "by client", "move", "arrived", "move"));
}

TEST(Mirror, ReplacesAListWholeAndLeavesAnItemThatIsKept) {
    Array<Array<int>> rows;
    rows.Read(Document("[[1, 2], [3]]").Root(), 1);
    rows.Read(Document("[[4]]").Root(), 2);
    // The shared item outlives its place in the list. The next read puts a new item there instead
    // of writing into this one, so kept still holds the 4.
    const auto kept = rows.Share(rows[0]);
    EXPECT_EQ(rows.Size(), 1u);

    rows.Read(Document("[[5, 6]]").Root(), 3);
    EXPECT_EQ(std::vector(rows[0].begin(), rows[0].end()), (std::vector{5, 6}));
    EXPECT_EQ(std::vector(kept->begin(), kept->end()), std::vector{4});
}

// This also fails when a new version of the parser lays its result out in another way.
TEST(Document, StepsOverEveryKindOfValue) {
    // 6701356245527298048 and 9007199254740992000 have the bytes of "]" and "}" where other values have their tag.
    for (const char* value : {"null", "true", "false", "-1", "6701356245527298048", "9007199254740992000", "0.5",
                              "18446744073709551615", R"("")", R"("a\u0000]")", "[]", "{}", R"([1, {"b": [2]}])"}) {
        // The value stands first in the object, first in the list and last in the object. If its
        // length were misjudged, the "b", the 8 or the end behind it would not be found.
        const Document document(fmt::format(R"({{"a": {0}, "b": 7, "list": [{0}, 8], "last": {0}}})", value));
        const JsonView root = document.Root();
        std::string keys;
        root.ForEachMember([&](std::string_view key, JsonView) { keys += key; });
        std::vector<int> elements;
        root["list"].ForEachElement([&](JsonView element) { elements.push_back(element.As<int>()); });

        EXPECT_EQ(keys, "ablistlast") << value;
        EXPECT_EQ(root.Size(), 4u) << value;
        EXPECT_EQ(root["b"].As<int>(), 7) << value;
        // A missing key gives a null view, and so does a key looked up in a number, so lookups can
        // be chained without checks.
        EXPECT_TRUE(root["b"]["c"].IsNull() && root["c"].IsNull()) << value;
        EXPECT_THAT(elements, ElementsAre(testing::_, 8)) << value;
    }
}

// Numbers are read from texts and rounded, 11.6 to 12. What does not fit the type becomes 0 and is
// not cut down to its low bits: the largest unsigned 64-bit number gives 0 as a signed one, not
// -1.
TEST(Document, ConvertsLoosely) {
    EXPECT_EQ(Converted<int>(R"("12")"), 12);
    EXPECT_EQ(Converted<int>("11.6"), 12);
    EXPECT_EQ(Converted<int>("true"), 1);
    EXPECT_EQ(Converted<std::uint8_t>("256"), 0);
    EXPECT_EQ(Converted<std::int64_t>("18446744073709551615"), 0);
    EXPECT_EQ(Converted<std::uint64_t>("18446744073709551615"), 18446744073709551615u);
    EXPECT_EQ(Converted<float>(R"("1.5")"), 1.5f);
    EXPECT_EQ(Converted<float>(R"("nan")"), 0);
    EXPECT_EQ(Converted<float>("1e300"), 0);
    EXPECT_TRUE(Converted<bool>("2"));
    EXPECT_EQ(Converted<std::string>("7"), "7");
    EXPECT_EQ(Converted<std::string>("1.5"), "1.5");
    EXPECT_EQ(Converted<std::string>("null"), "");
}

// Half a surrogate pair or a broken UTF-8 sequence becomes one "|", and the rest of the text is
// kept. In the fourth case the first half stands alone, while the second joins the next escape to
// make one letter. After a doubled backslash, "ud83d" is ordinary text.
TEST(Document, CleansWhatSpoilsOnlyOneValue) {
    const std::pair<const char*, const char*> cases[] = {
        {"\"a\xF0\x9F\"", "a|"},
        {R"("a\ud83d")", "a|"},
        {R"("\ude00\ud83d\u0041")", "||A"},
        {R"("\ud83d\uD83D\uDE00")", "|😀"},
        {R"("\\ud83d \" 1e999 \ud83d")", R"(\ud83d " 1e999 |)"},
        {"\"\xFF\\ud83d\"", "||"},
    };
    for (const auto& [json, text] : cases) EXPECT_EQ(Converted<std::string>(json), text) << json;
}

// Here nothing can be kept, so the constructor throws: no text at all, an object left open, two
// documents in one, an unknown or unfinished escape, and 18446744073709551616, one more than 64
// bits can hold.
TEST(Document, RefusesWhatIsNoJson) {
    for (const char* text : {"", R"({"player": {)", "{} {}", R"({"a": "\q"})", R"("\ud8)", "[18446744073709551616]"})
        EXPECT_THROW(Document{text}, std::invalid_argument) << text;
}

}  // namespace

}  // namespace Tessane
