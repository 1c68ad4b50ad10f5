#include "tests/support/engine/EngineTest.h"
#include "tests/support/framework/SampleRoot.h"

#include <fmt/format.h>
#include <random>

namespace Tessane {

namespace {

using testing::ElementsAre;

struct Reward : Entity {
    void List(Members& members) override { members("en", Energy); }
    Primitive<int> Energy;
};

struct DailyReward : Reward {
    void List(Members& members) override {
        members("No", No).Or("no");
        Reward::List(members);
    }
    Primitive<int> No;
    bool Seen = false;
};

struct LeagueReward : Entity {
    static std::string KeyOf(const JsonView& json) {
        return json["div"].As<std::string>() + "_" + json["no"].As<std::string>();
    }
    void List(Members& members) override { members("div", Division)("no", Number); }
    Primitive<int> Division, Number;
};

struct Message : Entity {
    struct Key {
        Key() = default;
        explicit Key(std::string_view text) : Length(text.size()) {}
        std::size_t Length = 0;
    };
    void List(Members& members) override { members("rd", Read); }
    Key Id;
    Primitive<int> Read;
};

struct Invitation : Entity {
    void Read(const JsonView& json, int updateNumber) {
        ClearMembers();
        Entity::Read(json, updateNumber);
    }
    void List(Members& members) override { members("id", Id)("m", Text); }
    Primitive<int> Id;
    Primitive<std::string> Text;
};

struct Lasting : Primitive<int> {
    void Clear() {}
};

struct Pinned : Map<std::string, std::string> {
    void OnUpdate(Change) override { ClearWhenKeysAreDifferentOnce = true; }
};

struct DailyRewards : Array<DailyReward> {};
struct LeagueRewards : Map<std::string, LeagueReward> {};
struct Messages : Map<std::string, Message> {};
struct Promotions : Map<std::uint64_t, Primitive<std::int64_t>> {};

struct TestRoot : Sample::Root {
    void List(Members& members) override {
        members("daily", Daily)("league", League)("messages", Inbox)("invitation", NewInvitation)("lasting", Kept);
        members("pinned", Pins)("promo", Promo);
        Root::List(members);
    }
    DailyRewards Daily;
    LeagueRewards League;
    Messages Inbox;
    Invitation NewInvitation;
    Lasting Kept;
    Pinned Pins;
    Promotions Promo;
};

std::string ChangedSince(const Mirror& root, int updateNumber) {
    std::string names;
    for (const auto& changed : root.ChangedSince(updateNumber))
        names += (names.empty() ? "" : " ") + ShortNameOf(changed.Type);
    return names;
}

template <class T>
T Converted(std::string_view json) {
    return Document(json).Root().As<T>();
}

TEST(Mirror, TakesUpdates) {
    const struct {
        const char* What;
        std::vector<const char*> Updates;
        const char* Tree;
        const char* Changed;  // by the last update
    } cases[] = {
        {"what an update leaves out stays",
         {R"({"player": {"id": 42, "name": "Ada", "en": 100}, "move": {}})", R"({"what": 1, "player": {"en": 99}})"},
         R"({"player":{"id":42,"name":"Ada","en":99},"move":{}})",
         "Player"},
        {"equal values count as an update; announced in the order of the list",
         {R"({"move": {}, "player": {"id": 1}})", R"({"move": {}, "player": {"id": 1}})"},
         R"({"player":{"id":1},"move":{}})",
         "Player BattleMove"},
        {"a value that makes no sense is 0, and the rest counts",
         {R"({"player": {"id": 1, "name": "Ada", "en": 2, "sh": 3, "xp": 4}})",
          R"({"player": {"id": null, "name": [1], "en": "many", "sh": 99999999999, "xp": -1e999, "lvl": 7}})"},
         R"({"player":{"id":0,"name":"","en":0,"sh":0,"xp":0,"lvl":7}})",
         "Player"},
        {"a record by position is replaced whole, be it too short or too long",
         {R"({"player": {"skin": [1, 2, 3, 4, 5, 6, 1]}})",
          R"({"player": {"skin": ["8", -1, 9]}, "guilds": {"1": {"banner": [1, 2, 3, 4, 5, 6, 7]}}})"},
         R"({"player":{"skin":[8,0,9,0,0,0,0]},"guilds":{"1":{"banner":[1,2,3,4,5,6]}}})",
         "Player Guilds"},
        {"an object stays if something else comes, a list is empty then",
         {R"({"player": {"id": 42}, "gifts": {"12": {}}, "daily": [{}], "league": [{"div": 1, "no": 2}]})",
          R"({"player": [1], "gifts": [], "daily": {"a": {}}, "league": null})"},
         R"({"daily":[],"league":{"1_2":{"div":1,"no":2}},"player":{"id":42},"gifts":{"12":{}}})",
         "DailyRewards LeagueRewards Gifts"},
        {"what cannot be an entry or an item makes none",
         {R"({"gifts": {"1": null, "x": {}, "2": {}}, "daily": [null, {"no": 1}], "league": [7]})"},
         R"({"daily":[{"No":1}],"league":{},"gifts":{"2":{}}})",
         "DailyRewards LeagueRewards Gifts"},
        {"maps keep the order of arrival; an entry that comes back is new",
         {R"({"gifts": {"12": {"cnt": 1}, "11": {}, "10": {}}})",
          R"({"gifts": {"10": {"cnt": 3}, "12": {"del": 1}, "9": {"del": 1}, "11": {"del": 0}}})",
          R"({"gifts": {"12": {}}})"},
         R"({"gifts":{"11":{"del":0},"10":{"cnt":3},"12":{}}})",
         "Gifts"},
        {"an entity outside of maps and lists only notes its mark",
         {R"({"player": {"id": 1, "del": 1}})"},
         R"({"player":{"id":1,"del":1}})",
         "Player"},
        {"a list kept by key is updated entry by entry",
         {R"({"battle_log": {"1": {"fighters": {"5": [{"id": 42, "sc": 10}, {"id": 43, "sc": 20}, {"id": 44}]}}}})",
          R"({"battle_log": {"1": {"fighters": {"5": [{"id": 44, "del": 1}, {"id": 43, "sc": 5}, {"id": 43, "tm": 2}]}}}})"},
         R"({"battle_log":{"1":{"fighters":{"5":{"42":{"id":42,"sc":10},"43":{"id":43,"sc":5,"tm":2}}}}}})",
         "BattleLog"},
        {"lists are replaced; a key may have two spellings; a base class adds its keys",
         {R"({"daily": [{"No": 1, "en": 1}]})", R"({"daily": [{"No": 2}, {"no": 4, "del": 1}, {"no": 3, "en": 5}]})"},
         R"({"daily":[{"No":2},{"No":3,"en":5}]})",
         "DailyRewards"},
        {"enumerations come by name or by any number; plain members fall back",
         {R"({"move": {"slots": ["attack", 1, "CRIT", "3", 99, "Dance"], "val": 5, "block": 1}})",
          R"({"move": {"type": "Xp"}})"},
         R"({"move":{"slots":[1,1,2,3,99,0],"type":4,"val":5}})",
         "BattleMove"},
        {"keys and texts are written as they came",
         {R"({"promo": {"18446744073709551615": -5}, "pinned": {"\"": "a\\\n"}})"},
         R"({"pinned":{"\"":"a\\\n"},"promo":{"18446744073709551615":-5}})",
         "Pinned Promotions"},
        {"an armed map stays with the same keys",
         {R"({"pinned": {"a": "1", "b": "2"}})", R"({"pinned": {"b": "3", "a": "4"}})"},
         R"({"pinned":{"a":"4","b":"3"}})",
         "Pinned"},
        {"an armed map is replaced by other keys",
         {R"({"pinned": {"a": "1", "b": "2"}})", R"({"pinned": {"b": "3", "c": "4"}})"},
         R"({"pinned":{"b":"3","c":"4"}})",
         "Pinned"},
        {"an armed map is emptied by none",
         {R"({"pinned": {"a": "1"}})", R"({"pinned": {}})"},
         R"({"pinned":{}})",
         "Pinned"},
        {"a class may have a Read of its own, or a member of that name",
         {R"({"invitation": {"id": 1, "m": "Come"}})", R"({"invitation": {"id": 2}, "messages": {"a": {"rd": 1}}})"},
         R"({"messages":{"a":{"rd":1}},"invitation":{"id":2}})",
         "Messages Invitation"},
    };
    for (const auto& c : cases) {
        TestRoot root;
        for (const char* update : c.Updates) root.Update(update);
        EXPECT_EQ(ToJson(root), c.Tree) << c.What;
        EXPECT_EQ(ChangedSince(root, root.UpdateNumber() - 1), c.Changed) << c.What;
    }
}

TEST(Mirror, KnowsWhatCameWithAnUpdate) {
    TestRoot root;
    EXPECT_FALSE(root.Player.CameWith(root));
    root.Update(R"({"guilds": {"1": {"members": {"42": {"lvl": 1, "xp": 5}, "43": {}}}}, "move": {}})");
    root.Update(R"({"guilds": {"1": {"members": {"42": {"lvl": 2}}}}})");
    const auto& members = root.Guilds.Find(1)->Members;
    EXPECT_TRUE(members.Find(42)->Level.CameWith(root));
    EXPECT_EQ(members.Find(42)->Xp.UpdateNumber(), 1);
    EXPECT_FALSE(members.Find(43)->CameWith(root));

    root.Update(R"({"player": {}, "guilds": {}})");
    EXPECT_EQ(ChangedSince(root, 1), "Player Guilds");
    EXPECT_EQ(root.ChangedSince(1).front().Member, &root.Player);
}

TEST(Mirror, GivesEntriesTheirKeyAsId) {
    TestRoot root;
    root.Update(R"({"gifts": {"9000000000": {}}, "chat": {"_17": {}}, "messages": {"abc": {}}})");
    EXPECT_EQ(root.Gifts.Find(9'000'000'000)->Id, 9'000'000'000);
    EXPECT_EQ(root.Chat.Find("_17")->Id, "_17");
    EXPECT_EQ(root.Inbox.Find("abc")->Id.Length, 3);
    EXPECT_EQ(root.Gifts.Add(-3)->Id, -3);
}

TEST(Mirror, ComparesTheKeysOfAnArmedMapOnce) {
    Map<std::int64_t, Sample::Fighter> line;
    const auto read = [&](const char* json) { line.Read(Document(json).Root(), 1); };
    read(R"([{"id": 1}, {"id": 2}])");
    line.ClearWhenKeysAreDifferentOnce = true;
    read(R"([{"id": 2}, {"id": 2}])");
    read(R"([{"id": 3}])");
    EXPECT_EQ(ToJson(line), R"({"2":{"id":2},"3":{"id":3}})");
}

TEST(Mirror, RemembersThePreviousValue) {
    TestRoot root;
    const auto& energy = root.Player.Energy;
    root.Update(R"({"player": {"en": 5}})");
    EXPECT_EQ(energy.Previous, 0);
    root.Update(R"({"player": {"en": 7}})");
    root.Update(R"({"player": {}})");
    EXPECT_EQ(energy.Previous, 5);
    root.Player.Energy.Set(6);
    EXPECT_EQ(energy.Previous, 7);
    root.Clear();
    EXPECT_EQ(std::pair(energy.Value, energy.Previous), std::pair(0L, 7L));
}

TEST(Mirror, IsChangedByTheClientAndLeavesWhatIsKept) {
    TestRoot root;
    root.Update(R"({"gifts": {"1": {"cnt": 3}, "2": {"cnt": 4}, "3": {"cnt": 5}}, "lasting": 1,
                    "daily": [{"no": 1}, {"no": 2}]})");
    const auto gift = root.Gifts.Find(1);
    const auto reward = root.Daily.FindIf([](const DailyReward& item) { return item.No.Value == 1; });

    root.Gifts.Remove(1);
    root.Gifts.RemoveIf([](const Sample::Gift& entry) { return entry.Amount.Value == 5; });
    root.Gifts.Add(-3)->Amount.Set(10);
    root.Daily[1].Seen = true;
    root.Daily.RemoveIf([](const DailyReward& item) { return !item.Seen; });
    root.BattleMove.Slots.Add(Sample::RollSlotType::Crit);
    EXPECT_EQ(ToJson(root), R"({"daily":[{"No":2}],"lasting":1,"gifts":{"2":{"cnt":4},"-3":{"cnt":10}}})");
    EXPECT_EQ(ToJson(root.BattleMove), R"({"slots":[2]})");

    root.Clear();
    EXPECT_EQ(ToJson(root), R"({"lasting":1})");
    EXPECT_EQ(root.UpdateNumber(), 1);
    EXPECT_EQ(gift->Amount.Value, 3);
    EXPECT_EQ(reward->No.Value, 1);
}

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
    for (int step = 0; step < 2000; ++step) {
        const int id = static_cast<int>(random() % 12);
        if (random() % 2) {
            map.Remove(id);
            std::erase(expected, id);
        } else {
            map.Read(Document(fmt::format(R"({{"{0}": {0}}})", id)).Root(), 1);
            if (std::ranges::count(expected, id) == 0) expected.push_back(id);
        }
        std::vector<int> values;
        for (const auto& value : Map(map).Values()) values.push_back(*value);
        ASSERT_EQ(values, expected);
        ASSERT_EQ(map.Size(), expected.size());
        for (const int kept : expected) ASSERT_EQ(*map.Find(kept), kept);
    }
    for (const auto& [id, value] : map) map.Remove(id);
    EXPECT_TRUE(map.Empty());
}

struct MirrorListeners : EngineTest {};

TEST_F(MirrorListeners, HearOfEachChangeBehindOnUpdateAndChildrenFirst) {
    struct Watched : Sample::BattleMove {
        void OnUpdate(Change change) override {
            Heard.push_back(change == Change::Arrived   ? "arrived"
                            : change == Change::Updated ? "updated"
                                                        : "by client");
        }
        std::vector<std::string> Heard;
    } move;
    _owner.Listen(move.AfterUpdateEvent(), [&] { move.Heard.push_back("move"); });
    _owner.Listen(move.Slots.AfterUpdateEvent(), [&] { move.Heard.push_back("slots"); });

    move.Read(Document(R"({"slots": [1]})").Root(), 1);
    move.Read(Document("[]").Root(), 2);
    move.Read(Document("{}").Root(), 3);
    move.Slots.Set({});
    EXPECT_THAT(std::exchange(move.Heard, {}), ElementsAre("slots", "arrived", "move", "updated", "move", "slots"));
    move.Clear();
    move.Read(Document("{}").Root(), 4);
    EXPECT_THAT(move.Heard, ElementsAre("slots", "by client", "move", "arrived", "move"));
}

TEST_F(MirrorListeners, NoticeNothingOfWhatHappensToACopy) {
    TestRoot root;
    root.Update(R"({"battle_log": {"1": {"fighters": {"5": [{"id": 42, "sc": 100}]}}}, "daily": [{"no": 1}]})");
    const std::string before = ToJson(root);
    const auto& lines = root.BattleLog.Find(1)->Lines;
    int calls = 0;
    _owner.Listen(lines.AfterUpdateEvent(), [&] { ++calls; });
    _owner.Listen(lines.Find(5)->Find(42)->AfterUpdateEvent(), [&] { ++calls; });

    auto after = lines;
    after.Read(Document(R"({"5": [{"id": 42, "tm": 1}]})").Root(), root.UpdateNumber() + 1);
    EXPECT_EQ(ToJson(after), R"({"5":{"42":{"id":42,"sc":100,"tm":1}}})");
    auto daily = root.Daily;
    daily[0].No.Set(2);
    EXPECT_EQ(ToJson(root), before);
    EXPECT_EQ(calls, 0);

    const Reward base = root.Daily[0];
    EXPECT_EQ(ToJson(base), "{}");
}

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

TEST(Document, RefusesWhatIsNoJson) {
    for (const char* text : {"", R"({"player": {)", "{} {}", R"({"a": "\q"})", R"("\ud8)", "[18446744073709551616]"})
        EXPECT_THROW(Document{text}, std::invalid_argument) << text;
}

}  // namespace

}  // namespace Tessane
