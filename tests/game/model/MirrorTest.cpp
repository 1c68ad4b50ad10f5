// How the tree takes updates, copies and the client's changes, shown on the game's own entities.
#include "game/model/Root.h"
#include "tests/support/engine/EngineTest.h"

namespace Velmora::Bridge {

namespace {

std::string ChangedSince(const Mirror& root, int updateNumber) {
    std::string names;
    for (const auto& changed : root.ChangedSince(updateNumber))
        names += (names.empty() ? "" : " ") + ShortNameOf(changed.Type);
    return names;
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
         {R"({"player": {"id": 42}, "gifts": {"12": {}}, "static_dailyloginrewards": [{}],
              "static_leaguerewards": [{"div": 1, "no": 2}]})",
          R"({"player": [1], "gifts": [], "static_dailyloginrewards": {"a": {}}, "static_leaguerewards": null})"},
         R"({"player":{"id":42},"gifts":{"12":{}},"static_dailyloginrewards":[],)"
         R"("static_leaguerewards":{"1_2":{"div":1,"no":2}}})",
         "Gifts DailyLoginRewards StaticLeagueRewards"},
        {"what cannot be an entry or an item makes none",
         {R"({"gifts": {"1": null, "x": {}, "2": {}}, "static_dailyloginrewards": [null, {"no": 1}],
              "static_leaguerewards": [7]})"},
         R"({"gifts":{"2":{}},"static_dailyloginrewards":[{"No":1}],"static_leaguerewards":{}})",
         "Gifts DailyLoginRewards StaticLeagueRewards"},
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
          R"({"battle_log": {"1": {"fighters": {"5": [
              {"id": 44, "del": 1}, {"id": 43, "sc": 5}, {"id": 43, "tm": 2}]}}}})"},
         R"({"battle_log":{"1":{"fighters":{"5":{"42":{"id":42,"sc":10},"43":{"id":43,"sc":5,"tm":2}}}}}})",
         "BattleLog"},
        {"lists are replaced; a key may have two spellings",
         {R"({"static_dailyloginrewards": [{"No": 1, "day": 1}]})",
          R"({"static_dailyloginrewards": [{"No": 2}, {"no": 4, "del": 1}, {"no": 3, "day": 5}]})"},
         R"({"static_dailyloginrewards":[{"No":2},{"No":3,"day":5}]})",
         "DailyLoginRewards"},
        {"enumerations come by name or by any number; plain members fall back",
         {R"({"move": {"slots": ["attack", 1, "CRIT", "3", 99, "Dance"], "crit_result": {"block": 1}}})",
          R"({"move": {"type": "Xp", "crit_result": {"sc": 5}}})"},
         R"({"move":{"slots":[1,1,2,3,99,0],"type":4,"crit_result":{"sc":5}}})",
         "BattleMove"},
        {"so do places, copies and pictures",
         {R"({"player_skins": {"5": {"c": 1}}, "league_stats": {"10": {"position": 4}},
              "season_rank_pos": {"42": {"position": 7}}, "static_divisionlevel": [{"div_no": 2, "max_lvl": 30}],
              "static_seasons": [{"no": 3, "n": "Frost", "g_tr": 1, "bg": {"s": 1}}]})",
          R"({"player_skins": {"5": {}}, "league_stats": {"10": {}}, "season_rank_pos": {"42": {}},
              "static_divisionlevel": [{"div_no": 2}], "static_seasons": [{"no": 3, "bg": {}}]})"},
         R"({"player_skins":{"5":{}},"league_stats":{"10":{}},"season_rank_pos":{"42":{}},)"
         R"("static_seasons":{"3":{"n":"Frost","no":3,"bg":{}}},"static_divisionlevel":{"2":{"div_no":2}}})",
         "SkinsInventory LeagueStats SeasonRankingPosition StaticSeasons DivisionLevels"},
        {"keys and texts are written as they came",
         {R"({"shop_promo": {"9223372036854775807": -5}, "chat": {"\"": {"msg": "a\\\n"}}})"},
         R"({"chat":{"\"":{"msg":"a\\\n"}},"shop_promo":{"9223372036854775807":-5}})",
         "Chat ShopPromotions"},
        {"an armed map stays with the same keys",
         {R"({"chat_pinned": {"a": {"p": 1}, "b": {"p": 2, "t": 1}}})",
          R"({"chat_pinned": {"b": {"p": 3}, "a": {"p": 4}}})"},
         R"({"chat_pinned":{"a":{"p":4},"b":{"p":3,"t":1}}})",
         "ChatPinnedMessage"},
        {"an armed map is replaced by other keys",
         {R"({"chat_pinned": {"a": {"p": 1}, "b": {"p": 2, "t": 1}}})",
          R"({"chat_pinned": {"b": {"p": 3}, "c": {"p": 4}}})"},
         R"({"chat_pinned":{"b":{"p":3},"c":{"p":4}}})",
         "ChatPinnedMessage"},
        {"an armed map is emptied by none",
         {R"({"chat_pinned": {"a": {"p": 1}}})", R"({"chat_pinned": {}})"},
         R"({"chat_pinned":{}})",
         "ChatPinnedMessage"},
        {"a class may have a Read of its own, or a member of that name; a base class adds its keys",
         {R"({"new_invitation": {"invitation_id": 1, "m": "Come"}})",
          R"({"new_invitation": {"invitation_id": 2}, "player_messages": {"1": {"ts": 5, "rd": 1}}})"},
         R"({"new_invitation":{"invitation_id":2},"player_messages":{"1":{"rd":1,"ts":5}}})",
         "NewGuildInvitation PlayerMessages"},
    };
    for (const auto& c : cases) {
        Root root;
        for (const char* update : c.Updates) root.Update(update);
        EXPECT_EQ(ToJson(root), c.Tree) << c.What;
        EXPECT_EQ(ChangedSince(root, root.UpdateNumber() - 1), c.Changed) << c.What;
    }
}

TEST(Mirror, KnowsWhatCameWithAnUpdate) {
    Root root;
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
    Root root;
    root.Update(R"({"gifts": {"9000000000": {}}, "chat": {"_17": {}}})");
    EXPECT_EQ(root.Gifts.Find(9'000'000'000)->Id, 9'000'000'000);
    EXPECT_EQ(root.Chat.Find("_17")->Id.TimestampNano, 17);
    EXPECT_EQ(root.Gifts.Add(-3)->Id, -3);
}

TEST(Mirror, ComparesTheKeysOfAnArmedMapOnce) {
    Fighters line;
    const auto read = [&](const char* json) { line.Read(Document(json).Root(), 1); };
    read(R"([{"id": 1}, {"id": 2}])");
    line.ClearWhenKeysAreDifferentOnce = true;
    read(R"([{"id": 2}, {"id": 2}])");
    read(R"([{"id": 3}])");
    EXPECT_EQ(ToJson(line), R"({"2":{"id":2},"3":{"id":3}})");
}

TEST(Mirror, RemembersThePreviousValue) {
    Root root;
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
    Root root;
    root.Update(R"({"gifts": {"1": {"cnt": 3}, "2": {"cnt": 4}, "3": {"cnt": 5}},
                    "static_dailyloginrewards": [{"no": 1}, {"no": 2}]})");
    const auto gift = root.Gifts.Find(1);
    const auto reward = root.DailyLoginRewards.FindIf([](const DailyLoginReward& item) { return item.No.Value == 1; });

    root.Gifts.Remove(1);
    root.Gifts.RemoveIf([](const Gift& entry) { return entry.Amount.Value == 5; });
    root.Gifts.Add(-3)->Amount.Set(10);
    root.DailyLoginRewards[1].Day.Set(1);
    root.DailyLoginRewards.RemoveIf([](const DailyLoginReward& item) { return !item.Day.Present(); });
    root.BattleMove.Slots.Add(RollSlotType::Crit);
    EXPECT_EQ(ToJson(root),
              R"({"gifts":{"2":{"cnt":4},"-3":{"cnt":10}},"static_dailyloginrewards":[{"No":2,"day":1}]})");
    EXPECT_EQ(ToJson(root.BattleMove), R"({"slots":[2]})");

    root.Clear();
    EXPECT_EQ(ToJson(root), "{}");
    EXPECT_EQ(root.UpdateNumber(), 1);
    EXPECT_EQ(gift->Amount.Value, 3);
    EXPECT_EQ(reward->No.Value, 1);
}

struct MirrorListeners : EngineTest {};

TEST_F(MirrorListeners, NoticeNothingOfWhatHappensToACopy) {
    Bridge::Root root;
    root.Update(R"({"battle_log": {"1": {"fighters": {"5": [{"id": 42, "sc": 100}]}}},
                    "static_dailyloginrewards": [{"no": 1}]})");
    const std::string before = ToJson(root);
    const auto& lines = root.BattleLog.Find(1)->Lines;
    int calls = 0;
    _owner.Listen(lines.AfterUpdateEvent(), [&] { ++calls; });
    _owner.Listen(lines.Find(5)->Find(42)->AfterUpdateEvent(), [&] { ++calls; });

    auto after = lines;
    after.Read(Document(R"({"5": [{"id": 42, "tm": 1}]})").Root(), root.UpdateNumber() + 1);
    EXPECT_EQ(ToJson(after), R"({"5":{"42":{"id":42,"sc":100,"tm":1}}})");
    auto daily = root.DailyLoginRewards;
    daily[0].No.Set(2);
    EXPECT_EQ(ToJson(root), before);
    EXPECT_EQ(calls, 0);

    root.Update(R"({"tournament_list": [{"b": 1, "s": 2}]})");
    const ScheduledBattle base = root.TournamentBattles[0];
    EXPECT_EQ(ToJson(base), R"({"b":1})");
}

}  // namespace

}  // namespace Velmora::Bridge
