// Boss events and the tournament.
#include "localserver/subjects/battle/League.h"
#include "localserver/subjects/guild/Membership.h"
#include "localserver/subjects/hero/Items.h"
#include "tests/framework/localserver/WorldTest.h"

namespace Server {
namespace {

// Shares one world with events among the helpers below. Known has to run before a test reads
// Login, because it is what fills it, and its answer is a snapshot: after a Wait the test must ask
// again.
struct EventSubjectsTest : WorldTest {
    EventSubjectsTest() : WorldTest(WithEvents()) {}

    // The ids of those that the login brings, the earliest first.
    std::vector<BattleId> Known(std::string_view type) {
        std::vector<BattleId> ids;
        Login = Ask("logged/player/init");
        for (const auto& battle : DocumentIn(Login, "battle_log"))
            if (TextIn(battle.value().as_object(), "typ") == type) ids.push_back(IdOf(battle.key()));
        Game.TakePushes();  // of the player's arrival
        return ids;
    }

    Document Move(std::string_view task, BattleId battle, std::string_view symbol, std::int64_t line = 0) {
        return Ask(task, {{"battle_id", battle}, {"line", line}, {"multiplier", 1}, {"dev_force_move", symbol}});
    }

    // Gives copies, so the result stays valid after the gift has been collected. If there is none,
    // both the id and the document are empty, and callers test for that.
    std::pair<std::string, Document> GiftWithLayout(std::int64_t layout) {
        for (const auto& gift : Me.Own["gifts"])
            if (gift.value().at("layout") == layout) return {std::string(gift.key()), gift.value().as_object()};
        return {};
    }

    Document Login;
};

TEST_F(EventSubjectsTest, TwoBossesTakeTurnsAndPayThoseWhoScored) {
    // The entry at index 1 is the running event. After 2400 seconds it has moved to the front of
    // the list, and its successor stands behind it.
    const BattleId first = Known("event").at(1);
    const std::string path = "/battle_log/" + Key(first);
    EXPECT_EQ(At(Login, path + "/eid"), 1);
    // The next boss is announced for the very second in which this one ends.
    EXPECT_EQ(Login.at("boss_events"), array(1, Document{{"id", 2}, {"startts", At(Login, path + "/endts")}}));
    EXPECT_EQ(DocumentIn(Ask("logged/bossevent/getplayers", {{"boss_event_id", first}}), "pinfo").size(), 9u);
    EXPECT_EQ(Move("logged/bossevent/move", first, "Attack", 1).at("error"), "unknown line");
    const std::int64_t score = At(Move("logged/bossevent/move", first, "Crit"), "/move/crit_result/sc");

    Wait(2400);
    const std::vector<BattleId> ids = Known("event");
    ASSERT_THAT(ids, ElementsAre(first, _));
    EXPECT_EQ(At(Login, "/battle_log/" + Key(ids[1]) + "/eid"), 2);
    const auto [giftId, gift] = GiftWithLayout(13);
    // Nine players took part, so rank 9 is the last place, and "r1" repeats the score that the
    // crit brought.
    EXPECT_EQ(Only(gift, {"seid", "rank", "r1"}), (Document{{"seid", 1}, {"rank", 9}, {"r1", score}}));
    const std::int64_t xp = NumberIn(Me.Wire, "xp");
    EXPECT_EQ(At(Ask("logged/player/collectgift", {{"gift_id", giftId}}), "/player/xp"), xp + 50);

    Wait(2400);
    // The player did not roll against the second boss, so its end leaves no gift.
    EXPECT_THAT(GiftWithLayout(13).second, IsEmpty());
    Move("logged/bossevent/move", Known("event").back(), "Crit");
    Wait(Day / 2);
    EXPECT_EQ(GiftWithLayout(13).second.at("rank"), 9) << "it outlasts the night";
    Wait(400 * Day);
    // Even after 400 days the login lists two events, so old ones do not pile up.
    EXPECT_THAT(Known("event"), SizeIs(2));
}

TEST_F(EventSubjectsTest, AStreakGrowsToTwentyAndEndsAfterTenMinutes) {
    const BattleId event = Known("event").back();
    const auto roll = [&] {
        return At(Move("logged/bossevent/move", event, "Xp"), "/boss_event_streak/" + Key(event) + "/multiplier");
    };
    // The first roll answers 1, the twentieth 20, and the twenty-first stays at 20.
    for (int count = 1; count <= 21; ++count) EXPECT_EQ(roll(), std::min(count, 20));
    // The ten minutes run from the latest roll: 599 seconds keep the streak and the roll renews
    // it, while 600 seconds without one start it again at 1.
    Wait(599);
    EXPECT_EQ(roll(), 20);
    Wait(600);
    EXPECT_EQ(roll(), 1);
}

TEST_F(EventSubjectsTest, ARollPaysTheBonusesThatTheClientShows) {
    constexpr ItemId wolf = 601, stag = 602;  // 10% attack, 20% gifts
    const BattleId event = Known("event").back();
    // The percentages are added up before they apply to 100 for an attack and 400 for a crit. In
    // the league 50% and the wolf's 10% make 160, not 165. Against the boss the streak adds 1% for
    // each roll before: with the wolf 100 + 10 = 110, then 400 + 11% = 444; the stag leaves the
    // attack alone, so the third and fourth roll give 102 and 412.
    const struct {
        std::int64_t Time;
        ItemId Mount;
        const char* Task;
        BattleId Battle;
        std::int64_t Attack, Crit;
    } cases[] = {{0, 0, "logged/battle/move", Younger, 150, 600},
                 {0, wolf, "logged/battle/move", Younger, 160, 640},
                 {0, wolf, "logged/bossevent/move", event, 110, 444},  // the second roll has a streak of 1
                 {0, stag, "logged/bossevent/move", event, 102, 412},
                 {700, wolf, "logged/bossevent/move", event, 160, 644},   // the last half hour, with a new streak
                 {900, wolf, "logged/bossevent/move", event, 152, 612}};  // the ride has ended
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.Task << " on " << c.Mount << " after " << c.Time);
        // Puts experience and level back, so that no case depends on what the rolls before it have
        // earned.
        Add(Me.Wire, {{"xp", 0}, {"lvl", 1}});
        if (c.Mount) Me.Wire["horse"] = {{"id", c.Mount}, {"ts", Start + 800}};
        // The times count from Start, not from the case before. Thus 900 comes 200 seconds after
        // 700, which keeps the streak: 50% and 2% make 152.
        Wait(Start + c.Time - Now);
        EXPECT_EQ(At(Move(c.Task, c.Battle, "Attack"), "/move/val"), c.Attack);
        const Document crit = Move(c.Task, c.Battle, "Crit");
        // A blocked crit pays half.
        EXPECT_EQ(At(crit, "/move/val"), At(crit, "/move/crit_result/block") ? c.Crit / 2 : c.Crit);
    }

    for (const auto& [mount, amounts] : {std::pair(wolf, array{10, 60, 15}), std::pair(stag, array{12, 72, 18})}) {
        // A "ts" of -1 is a ride without end: it still counts here, although the clock has passed
        // the end of the earlier ride.
        Me.Wire["horse"] = {{"id", mount}, {"ts", -1}};
        const Document answer = Move("logged/battle/move", Younger, "Gift", 9);
        array offered;
        for (const value& gift : ListIn(answer, "giftselect")) offered.push_back(gift.at("v"));
        EXPECT_EQ(offered, amounts) << mount;
    }
}

TEST_F(EventSubjectsTest, InEachBattleThreeOfAKindBringTwiceAPair) {
    constexpr int rolls = 600;
    for (const auto& [task, battle] : {std::pair("logged/battle/move", Younger),
                                       {"logged/bossevent/move", Known("event").back()},
                                       {"logged/tournament/move", Known("tournament").at(0)}}) {
        SCOPED_TRACE(task);
        // Brings the streak to its limit first. While it grew, the same symbol would pay a
        // different value on each roll, and the sets below would hold more than one.
        for (int streak = 0; streak < 20; ++streak) Move(task, battle, "Xp");
        std::map<std::int64_t, std::map<std::int64_t, std::set<std::int64_t>>> values;  // by symbol and its number
        double score = 0;
        std::int64_t stops = 0;
        for (int roll = 0; roll < rolls; ++roll) {
            // Energy, experience and level are restored before each roll so that they cannot shift
            // the values or stop the rolls. The shields are full for the first 300 rolls and empty
            // for the rest, so symbol 6 may come up in the second half alone.
            Add(Me.Wire, {{"xp", 0}, {"lvl", 1}, {"en", 100}, {"sh", roll < rolls / 2 ? MostShields : 0}});
            const value move = Move(task, battle, "").at("move");
            const std::int64_t symbol = At(move, "/type");
            values[symbol][std::ranges::count(move.at("slots").as_array(), symbol)].insert(At(move, "/val"));
            if (symbol == 1 || symbol == 2) score += At(move, "/val");
            if (symbol == 2 || symbol == 7) ++stops;
            if (symbol == 6) EXPECT_GE(roll, rolls / 2) << "they have them all";
        }
        EXPECT_THAT(values, SizeIs(7));
        for (const std::int64_t symbol : {1, 3, 4, 6}) {
            // One value for a pair and one for three of a kind, whatever else the dice show.
            ASSERT_THAT(values[symbol], ElementsAre(Pair(2, SizeIs(1)), Pair(3, SizeIs(1)))) << symbol;
            EXPECT_EQ(*values[symbol][3].begin(), 2 * *values[symbol][2].begin()) << symbol;
        }
        // These three symbols never come as a pair.
        for (const std::int64_t symbol : {2, 5, 7}) EXPECT_THAT(values[symbol], ElementsAre(testing::Key(3))) << symbol;
        // Fewer than 30 of the 600 rolls may be a crit or a gift.
        EXPECT_LT(stops, rolls / 20) << "whoever rolls on and on wants to do so";
        // With 100 for a pair of attacks, the mean over all rolls has to lie between 65 and 85.
        EXPECT_NEAR(score / rolls, 0.75 * *values[1][2].begin(), 0.1 * *values[1][2].begin()) << "on the whole";
    }
}

TEST_F(EventSubjectsTest, EveryGuildWithAPlayerHasATournamentBattleThatTheLeagueDoesNotCount) {
    const BattleId first = Known("tournament").at(0);
    EXPECT_EQ(At(Login, "/tournament_list/0/b"), first);
    EXPECT_TRUE(Move("logged/tournament/move", first, "Attack", 9).contains("move"));
    Login = Ask("logged/battle/getleague");
    for (const value& entry : ListIn(Login, "league_preview")) EXPECT_LE(At(entry, "/b"), Coming + 1);

    Wait(3600);
    EXPECT_EQ(NumberIn(GiftWithLayout(16).second, "tournament_stage"), 1);
    EXPECT_EQ(Game.State<League>().Standings.at(Me.Guild()).BattlesDone, 6);
    EXPECT_THAT(Known("tournament"), ElementsAre(first, _));

    MoveMember(Game, Me.Id(), 60, Now);  // which has not taken part so far
    // The battles of the former guild are no longer shown, just the current one of the new guild.
    EXPECT_THAT(Known("tournament"), SizeIs(1));
}

TEST_F(EventSubjectsTest, WinnersMeetWinnersUntilEveryGuildHasItsPlace) {
    // One second before the third hour ends, the bracket still shows all three stages with four
    // matches each.
    Wait(3 * 3600 - 1);
    const array bracket = ListIn(Ask("logged/tournament/getlist"), "tournament_list");
    ASSERT_EQ(bracket.size(), 12u);
    // Picks the side by comparing two truths: with 5 against 8 and the loser wanted, both are
    // false, hence equal, and the answer is "/g1".
    const auto guildOf = [&](int match, bool isWinner) {
        return At(bracket[match], (At(bracket[match], "/r1") > At(bracket[match], "/r2")) == isWinner ? "/g1" : "/g2");
    };
    // Matches 0 to 3 are the first stage. Their winners meet in 4 and 5, whose winners play the
    // final in 8 while the losers meet in 9.
    const struct {
        int Match, First, Second;
        bool OfWinners;
        const char* Type;
    } cases[] = {{4, 0, 1, true, "n"}, {5, 2, 3, true, "n"},  {6, 0, 1, false, "n"},
                 {8, 4, 5, true, "f"}, {9, 4, 5, false, "t"}, {10, 6, 7, true, "n"}};
    for (const auto& c : cases) {
        EXPECT_EQ(At(bracket[c.Match], "/g1"), guildOf(c.First, c.OfWinners)) << c.Match;
        EXPECT_EQ(At(bracket[c.Match], "/g2"), guildOf(c.Second, c.OfWinners)) << c.Match;
        EXPECT_EQ(bracket[c.Match].at("t"), c.Type) << c.Match;
    }

    Wait(6 * Day);  // the results wait, and the tournaments in between are left out
    const auto [id, result] = GiftWithLayout(14);
    EXPECT_EQ(NumberIn(result, "guild_id"), Me.Guild());
    EXPECT_EQ(NumberIn(result, "tournament_stage"), 1);
    EXPECT_THAT(GiftWithLayout(15).second, IsEmpty()) << "one after the other";
    Ask("logged/player/collectgift", {{"gift_id", id}});
    // The place appears once the stage result before it has been collected.
    EXPECT_THAT(NumberIn(GiftWithLayout(15).second, "place_no"), AllOf(Ge(1), Le(8)));
}

TEST_F(EventSubjectsTest, ANightOfTournamentsLeavesThreeResultsThatPayTheBestPlaceOnce) {
    std::set<std::int64_t> places;
    for (int stage = 0; stage < 16; ++stage) {
        Wait(3600);
        // Collects the places that turn up along the way. The set is sorted, so its first element
        // is the best place.
        for (const auto& result : Me.Own.List("tournament_results"))
            if (result.as_object().contains("place_no")) places.insert(result.at("place_no").as_int64());
    }
    std::vector<std::int64_t> kinds;
    // Collecting one result lets the next appear, so this goes on until neither layout is left.
    for (;;) {
        auto gift = GiftWithLayout(14);
        if (gift.first.empty()) gift = GiftWithLayout(15);
        if (gift.first.empty()) break;
        kinds.push_back(NumberIn(gift.second, "layout"));
        const std::int64_t energy = NumberIn(gift.second, "cnt2"), place = NumberIn(gift.second, "place_no");
        if (place == 0) {
            EXPECT_THAT(energy, AnyOf(25, 50));
        } else {
            EXPECT_EQ(place, *places.begin());
            // Place 1 pays 200 and place 3 pays 100; from place 4 on it stays at 50. The type has
            // to be named because std::max takes two arguments of one type.
            EXPECT_EQ(energy, std::max<std::int64_t>(250 - 50 * place, 50));
        }
        Ask("logged/player/collectgift", {{"gift_id", gift.first}});
    }
    EXPECT_THAT(kinds, ElementsAre(14, 15, 14));
}

TEST_F(EventSubjectsTest, WhoCanNoLongerWinTheCupIsNotToldOfTheFinals) {
    std::set<std::pair<std::int64_t, bool>> rounds;  // of the last stage, and whether its guild came fourth or better
    std::int64_t round = 0;
    for (; rounds.size() < 2 && Now < Start + 30 * Day; Game.Advance(Now += 1800))
        for (auto gift = GiftWithLayout(14); !gift.first.empty() || !(gift = GiftWithLayout(15)).first.empty();
             gift = GiftWithLayout(14)) {
            if (NumberIn(gift.second, "layout") == 14)
                round = NumberIn(gift.second, "tournament_stage");
            else
                rounds.emplace(round, NumberIn(gift.second, "place_no") <= 4);
            Ask("logged/player/collectgift", {{"gift_id", gift.first}});
        }
    // A guild in the upper half was last told of stage 3, one in the lower half of stage 13.
    EXPECT_THAT(rounds, ElementsAre(std::pair(3, true), std::pair(13, false)));
}

TEST_F(EventSubjectsTest, NoBattleIdComesTwiceOnOneDataFolder) {
    World next = Restarted();
    next.Advance(Now + Day);
    // The battles are sorted by id, so it is enough that the lowest id after the restart lies
    // above the highest one before it.
    EXPECT_GT(next.State<League>().Battles.begin()->first, Game.State<League>().Battles.rbegin()->first);
}

}  // namespace
}  // namespace Server
