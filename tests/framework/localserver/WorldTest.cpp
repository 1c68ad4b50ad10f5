/*
 * Sends tasks to a whole game world as a client would, moves its clock by hand and checks what
 * comes of it. Results are read from the answers, from the pushes that waiting brings, and from
 * the documents of the players. Steps within a test build on each other, since energy, scores and
 * time carry over, so many expected numbers hold only in the given order. The tests of saving
 * build a second world from the files of the first and go on with that one.
 */
#include "tests/framework/localserver/WorldTest.h"

#include "localserver/subjects/battle/Battles.h"

#include <fmt/format.h>

namespace Server {
namespace {

// Moves the clock on and gathers the battles named in the pushes to the player. The set drops
// repetitions and sorts by id, so callers list their expectations in ascending order.
std::set<BattleId> BattlesPushedIn(WorldTest& world, std::int64_t seconds) {
    std::set<BattleId> ids;
    for (Document& push : world.Wait(seconds))
        for (const auto& battle : DocumentAt(push, "battle_log")) ids.insert(IdOf(battle.key()));
    return ids;
}

// Checks what must hold for the player's guild at whatever time: two battles run and a third is to
// come, each against another guild.
void ExpectTwoRunningBattlesAndOneToCome(WorldTest& world) {
    const Document login = world.Ask("logged/player/init");
    std::set<std::int64_t> opponents;
    std::vector<bool> running;
    for (const value& id : login.at("guilds").at("10").at("battles").as_array()) {
        const value& battle = login.at("battle_log").at(Key(id.as_int64()));
        // Guild 10 can be on either side. The sum of both ids less 10 gives the opponent in both
        // cases: 10 + 40 - 10 = 40.
        opponents.insert(At(battle, "/guild1") + At(battle, "/guild2") - 10);
        running.push_back(At(battle, "/livets") <= world.Now);
        // A line ends every 120 seconds: a battle that began 600 seconds ago has 5 ended lines.
        // Before the beginning the difference is negative, and 0 is expected.
        EXPECT_EQ(At(battle, "/finline"), std::max<std::int64_t>(world.Now - At(battle, "/livets"), 0) / 120);
        EXPECT_EQ(battle.at("fighters").as_object().size(), 10u);
        int owned = 0;
        for (const auto& line : battle.at("fighters").as_object()) {
            std::set<std::int64_t> teams;
            for (const value& fighter : line.value().as_array()) {
                teams.insert(At(fighter, "/tm"));
                owned += fighter.at("id") == world.Me.Id() && fighter.at("ow") == 1;
            }
            // Both teams need somebody on every line.
            EXPECT_THAT(teams, ElementsAre(1, 2));
        }
        // Counted over all ten lines: the player owns one place in each battle.
        EXPECT_EQ(owned, 1);
    }
    EXPECT_THAT(running, ElementsAre(true, true, false)) << world.Now - Start;
    EXPECT_THAT(opponents, ElementsAre(20, 30, 40));
}

TEST_F(WorldTest, AnswersEachTask) {
    // Place is a JSON pointer into the answer. An empty one means the whole answer, so the first
    // two cases also prove that an unknown task brings nothing but the time and the request's own
    // id.
    const struct {
        const char *Task, *Request, *Place, *Expected;
    } cases[] = {
        {"unheard/of", R"({"req_id":"x"})", "", R"({"req_id":"x","ts":1700000000})"},
        {"logged/unheard/of", "{}", "", R"({"ts":1700000000})"},
        {"unlogged/getpreconfig", "{}", "/static_gamesettings/show_guest_login_button", "1"},
        {"unlogged/getstaticdata", "{}", "/setup/rate_en_pass", "30"},
        {"unlogged/getlatestclientversion", "{}", "/version_latest", R"("1.0.1.180")"},
        {"logged/player/init", "{}", "/player/en", "100"},
        {"logged/player/init", "{}", "/guilds/10/m", "9"},
        {"logged/player/init", "{}", "/gifts/1/cnt", "25"},
        {"logged/player/getprofile", R"({"id":203})", "/pinfo/203/guild", "20"},
        {"logged/player/getprofile", R"({"id":1001})", "/pinfo/1001/guild", "10"},
        {"logged/player/getprofile", R"({"id":5})", "/ysmg", R"("There is no such player.")"},
        {"logged/guild/getotherguild", R"({"guild_id":30})", "/guilds/30/m", "8"},
        {"logged/battle/getleague", "{}", "/league_preview/2/ts", "1700000000"},
        {"logged/battle/getbattle", R"({"battle_id":"102"})", "/battle_log/102/finline", "5"},
        {"logged/player/console", R"({"param":"energy -1"})", "/console/ok", "false"},
        {"logged/player/console", R"({"param":".energy 7"})", "/player/en", "7"},
    };
    // All cases share one world, so their order counts: the login must read the energy of 100
    // before the last case sets it to 7.
    for (const auto& c : cases)
        EXPECT_EQ(value(Ask(c.Task, *ParseDocument(c.Request))).at_pointer(c.Place), parse(c.Expected)) << c.Task;

    const Document help = Ask("logged/player/console", {{"param", "help"}});
    // The message is a string that holds JSON itself, so it has to be parsed once more.
    EXPECT_EQ(parse(help.at("console").at("msg").as_string()).at("energy").at("args"), parse(R"(["amount"])"));
}

TEST(ProductOfWorldTest, ItsFileChangesWhatItNamesAgainAndAddsTheRest) {
    // Both worlds start at the same time and differ only in their settings, so what differs below
    // comes from the second one's own file.
    const World velmora(LoadWorldSettings(), {}, Start), kestrow(LoadWorldSettings("kestrow"), {}, Start);
    const Document &common = DocumentIn(velmora.Guilds, "20"), &own = DocumentIn(kestrow.Guilds, "20");
    EXPECT_NE(own.at("n"), common.at("n"));
    EXPECT_EQ(own.at("banner"), common.at("banner"));
    EXPECT_EQ(At(own, "/members/201/lvl"), At(common, "/members/201/lvl"));

    const auto cupOf = [](const World& world) {
        // There must still be one tournament: the own entry changes fields of the common one and
        // is not appended as a second. Its "i" differs while its "d" is kept.
        const array& cups = ListIn(world.StaticData, "static_tournaments");
        EXPECT_EQ(cups.size(), 1u);
        return cups.at(0).as_object();
    };
    EXPECT_NE(cupOf(kestrow).at("i"), cupOf(velmora).at("i"));
    EXPECT_EQ(cupOf(kestrow).at("d"), cupOf(velmora).at("d"));

    const array &lines = ListIn(DocumentIn(kestrow.Content, "Chatter"), "Mates"),
                &others = ListIn(DocumentIn(velmora.Content, "Chatter"), "Mates");
    // Lines of chatter are replaced, not mixed: the first common line must not turn up among the
    // own ones.
    EXPECT_EQ(std::ranges::count(lines, others.at(0)), 0);
}

TEST_F(WorldTest, BadRequestsGetAnErrorAndChangeNothing) {
    const struct {
        const char *Task, *Request, *Error;
    } cases[] = {
        {"logged/player/init", R"({"token":"old"})", "unknown token"},
        {"logged/player/void", R"({"token":""})", "unknown token"},
        {"logged/unheard/of", R"({"token":1001})", "unknown token"},
        {"logged/battle/getline", R"({"battle_id":"101","line_no":"10"})", "unknown line"},
        {"logged/battle/move", R"({"battle_id":101,"line":-1,"multiplier":1})", "unknown line"},
        {"logged/battle/move", R"({"battle_id":102,"line":9,"multiplier":1})", "not your battle"},
        {"logged/battle/move", R"({"battle_id":101,"line":9,"multiplier":-5})", "wrong multiplier"},
    };
    // The clock stands still in this test, so the login at the end can be compared with this one
    // as a whole.
    const Document before = Ask("logged/player/init");
    // An error comes with the time and nothing else. The token is looked at before the task: the
    // unheard task gets "unknown token" here, though with a good token it is answered without an
    // error. Lines go from 0 to 9, so 10 and -1 are both unknown.
    for (const auto& c : cases)
        EXPECT_EQ(Ask(c.Task, *ParseDocument(c.Request)), (Document{{"ts", Now}, {"error", c.Error}})) << c.Request;
    for (const auto& [battle, line] : {std::pair(Coming, 0), {Older, 4}}) {  // not begun, and ended
        const Document answer = Ask("logged/battle/move", {{"battle_id", battle}, {"line", line}, {"multiplier", 1}});
        EXPECT_TRUE(answer.contains("ysmg")) << battle;
        EXPECT_EQ(answer.at("player").at("en"), before.at("player").at("en")) << "the client has taken the stake";
    }
    EXPECT_EQ(Ask("logged/player/init"), before);
}

TEST_F(WorldTest, APlayerHasTheFlagOfTheCountryWhereTheyLoggedIn) {
    // The second login names no country and must keep the one from the first.
    for (const Document& request : {Document{{"country_code", "DE"}}, {}}) {
        const value login = Ask("logged/player/init", request);
        EXPECT_EQ(login.at_pointer("/player/cc"), "DE");
        EXPECT_EQ(login.at_pointer("/guilds/10/members/1001/cc"), "DE");
    }
}

TEST_F(WorldTest, WhoAsksForABattleThatIsGoneHearsThatAndNoError) {
    // The client is told to delete the battle, in the same form for all four tasks.
    const Document gone = *ParseDocument(R"({"battle_log":{"7":{"del":1}}})");
    for (const char* task : {"getbattle", "getline", "setemoji", "move"}) {
        // No line is given, and still the answer must be about the missing battle.
        const Document answer = Ask(std::string("logged/battle/") + task, {{"battle_id", 7}, {"multiplier", 1}});
        EXPECT_EQ(Only(answer, {"battle_log", "error"}), gone) << task;
        // The conversion to a string makes this compare the text and not two pointers.
        EXPECT_EQ(answer.contains("player"), task == std::string("move")) << "the client has taken the stake";
    }
}

TEST_F(WorldTest, ATokenFitsOnePlayerOfOneWorld) {
    const auto second = Ask("unlogged/createplayer").at("login");
    EXPECT_NE(second.at("id"), Me.Id());
    // Ask fills in the player's token only where the request has none, so this request speaks for
    // the second player.
    EXPECT_EQ(Ask("logged/player/void", {{"token", second.at("token")}}).at("player").at("id"), second.at("id"));

    // The other world has the same settings and a player of its own, and still it must not know a
    // token that this world gave out.
    World next(Game.Settings, {}, Now);
    next.AddPlayer(Now);
    EXPECT_EQ(next.SenderOf({{"token", Me.Token}}), nullptr);
}

TEST_F(WorldTest, WithoutAGuildAPlayerHasNoBattlesAndNoGifts) {
    // A copy is changed, and a second world is built from it, because the world of the fixture
    // already has a player with a guild.
    WorldSettings settings = Game.Settings;
    settings.NewPlayersHaveGuild = false;
    World world(settings, {}, Now);
    const Player& player = world.AddPlayer(Now);
    // An hour is enough for gifts and battle results to reach a player who has a guild.
    world.Advance(Now += Hour);
    EXPECT_THAT(world.TakePushes(), IsEmpty());
    const Document login = world.Answer({{"task", "logged/player/init"}, {"token", player.Token}}, Now);
    EXPECT_EQ(Only(login, {"battle_log", "gifts"}), parse(R"({"battle_log":{},"gifts":{}})"));
    EXPECT_EQ(Only(login.at("player").as_object(), {"guild", "kicked_from_guild"}),
              parse(R"({"guild":0,"kicked_from_guild":0})"));
}

// Follows the energy together with the time of its last point. Points that are due are added when
// the world advances, and the time moves on by whole points only, so that no started minute is
// lost.
TEST_F(WorldTest, EnergyGrowsFromWhenItFellBelowTheLimit) {
    Now += 50;
    EXPECT_EQ(At(Roll("Shield", 10), "/player/en_ts"), Start + 50);
    Now += 5;
    // The second roll finds the energy already below the limit, so the count goes on from the
    // first roll and does not begin anew.
    EXPECT_EQ(At(Roll("Shield", 10), "/player/en_ts"), Start + 50);
    // A point comes every 60 seconds. From second 50 the first is due at 110, and at 275 three
    // have come, the last at 230. When the clock goes back to 0, the count restarts there and
    // nothing is lost. At 130 two more have come, the last at 120. The remaining 15 take 900
    // seconds, so the limit of 100 is reached at 1020, and the time stays there.
    const struct {
        std::int64_t Time, Energy, LastPoint;
    } steps[] = {{109, 80, 50}, {110, 81, 110}, {275, 83, 230}, {0, 83, 0}, {130, 85, 120}, {2000, 100, 1020}};
    for (const auto& step : steps) {
        Now = Start + step.Time;
        const value answer = Ask("logged/player/void");
        EXPECT_EQ(At(answer, "/player/en"), step.Energy) << step.Time;
        EXPECT_EQ(At(answer, "/player/en_ts"), Start + step.LastPoint) << step.Time;
    }

    // With the pass a point takes 30 seconds and not 60, so 90 seconds bring 3.
    DocumentAt(Me.Wire, "spass")["ex"] = Now + Day;
    Ask("logged/player/console", {{"param", "energy 90"}});
    Now += 90;
    EXPECT_EQ(At(Ask("logged/player/void"), "/player/en"), 93);
}

TEST_F(WorldTest, EachSymbolPaysItsOwn) {
    // Each roll costs its multiplier of 2, and the columns show the player after it. Energy: 100 -
    // 2 = 98, then 98 - 2 + 12 = 108. The second shield finds all 3 in place and pays 0, yet still
    // costs 2. BigXp pays 80 xp, and its level-up brings 16 energy: 100 - 2 + 16 = 114.
    const struct {
        const char* Symbol;
        std::int64_t Type, Value, Energy, Xp, Shields, Score;
    } rolls[] = {
        {"Attack", 1, 300, 98, 4, 1, 300},  {"Energy", 3, 12, 108, 4, 1, 300}, {"Xp", 4, 20, 106, 24, 1, 300},
        {"Shield", 6, 2, 104, 24, 3, 300},  {"Shield", 6, 0, 102, 24, 3, 300}, {"Gift", 7, 2, 100, 24, 3, 300},
        {"BigXp", 5, 80, 114, 104, 3, 300},  // a new level
    };
    for (const auto& roll : rolls) {
        SCOPED_TRACE(roll.Symbol);
        const Document answer = Roll(roll.Symbol, 2);
        EXPECT_EQ(answer.at("move"),
                  (Document{{"slots", array(3, roll.Type)}, {"type", roll.Type}, {"val", roll.Value}}));
        // Both documents hold only these three keys, so other fields of the player may change
        // freely.
        EXPECT_EQ(Only(answer.at("player").as_object(), {"en", "xp", "sh"}),
                  (Document{{"en", roll.Energy}, {"xp", roll.Xp}, {"sh", roll.Shields}}));
        EXPECT_EQ(At(answer, "/battle_log/101/fighters/9/0/id"), Me.Id());
        EXPECT_EQ(At(answer, "/battle_log/101/fighters/9/0/sc"), roll.Score);
        EXPECT_EQ(answer.contains("levelup_rewards"), roll.Type == 5);
    }

    // At a multiplier of 2 the symbol paid 80, so 30 bring 1200: 104 + 1200 = 1304 lies between
    // 1200 and 2500, which is level 4. Levels 3 and 4 are reached in one roll, and their rewards
    // come as one sum.
    const Document twoLevels = Roll("BigXp", 30);
    EXPECT_EQ(twoLevels.at("levelup_rewards"), parse(R"({"en":56,"gems":10,"attack":[60,80],"crit":[480,640]})"));
    EXPECT_EQ(Only(twoLevels.at("player").as_object(), {"lvl", "xp0", "xp1"}),
              parse(R"({"lvl":4,"xp0":1200,"xp1":2500})"));
}

TEST_F(WorldTest, CritsBreakTheShieldsOfOpponentsUntilNoneIsLeft) {
    std::int64_t score = 0, blocks = 0;
    bool hitsBesideShield = false;
    value answer;
    // Twenty rolls at one energy each stay within the 100 of a new player, and they are enough to
    // use up the shields of the opposing guild.
    for (int roll = 0; roll < 20; ++roll) {
        answer = Roll("Crit");
        const value& result = answer.at("move").at("crit_result");
        score += At(result, "/sc");
        blocks += At(result, "/block");
        // A hit can also get past a player who still has shields. At least one of the twenty must
        // do so.
        hitsBesideShield |= At(result, "/block") == 0 && At(result, "/sh") > 0;
        EXPECT_EQ(answer.at_pointer("/battle_log/101/critrel"), (array{Me.Id(), result.at("pl")}));
        EXPECT_TRUE(Game.Guilds.at("40").at("members").as_object().contains(Key(At(result, "/pl"))));
        // The extra xp belongs to the hit that breaks the last shield: it was blocked, and no
        // shield is left after it.
        EXPECT_EQ(At(result, "/xpkill") > 0, At(result, "/block") && At(result, "/sh") == 0);
    }
    EXPECT_TRUE(hitsBesideShield);
    // This is the answer to the last roll. By then nobody has a shield left to block with.
    EXPECT_EQ(At(answer, "/move/crit_result/block"), 0);
    EXPECT_EQ(At(answer, "/battle_log/101/fighters/9/0/sc"), score);
    // The fighter's counters must agree with the sums of the single results.
    EXPECT_EQ(At(answer, "/battle_log/101/fighters/9/0/shc"), blocks);
}

TEST_F(WorldTest, ARollWithoutEnergyBringsAPromotionThatOutlivesTheServer) {
    // The second roll comes a second later and must name the same end of the promotion, 900
    // seconds after the first: asking again does not extend it.
    for (int roll = 0; roll < 2; ++roll, ++Now) {
        const Document answer = Roll("Attack", 101);
        EXPECT_FALSE(answer.contains("move"));
        EXPECT_EQ(answer.at("shop_promo"), (Document{{"3", Start + 900}}));
        EXPECT_EQ(At(answer, "/player/en"), 100);
        EXPECT_EQ(At(answer, "/battle_log/101/fighters/9/0/id"), Me.Id());
    }
    // Ask speaks only to the world of the fixture, so the request for the restarted one is put
    // together by hand, token included.
    const Document purchase{{"task", "logged/player/shopbuy"}, {"token", Me.Token}, {"shop_id", 3}};
    const Document bought = Restarted().Answer(purchase, Now);
    EXPECT_GT(At(bought, "/player/en"), 100) << bought;
}

TEST_F(WorldTest, AChosenGiftReachesAnotherPlayerOnce) {
    const Player& mate = Game.AddPlayer(Now);
    // Who is offered a gift is left to chance, so this rolls until the mate comes first in the
    // choice. The bound of 90 keeps the rolls within the energy of 100.
    for (int roll = 0; roll < 90 && At(Roll("Gift"), "/giftselect/1/pl") != mate.Id();) ++roll;
    EXPECT_THAT(Game.TakePushes(), Each(Field(&Push::To, mate.Id())));  // the mate has seen the rolls

    // A number outside the choice is refused and must leave the choice open, as the next login
    // shows.
    EXPECT_TRUE(Ask("logged/battle/sendgift", {{"gift_no", 4}}).contains("ysmg"));
    EXPECT_EQ(At(Ask("logged/player/init"), "/giftselect/1/pl"), mate.Id()) << "nothing is chosen yet";
    EXPECT_FALSE(Ask("logged/battle/sendgift", {{"gift_no", 2}}).contains("ysmg"));
    EXPECT_FALSE(Ask("logged/player/init").contains("giftselect"));
    // The choice is used up by the first gift, so the same request is refused now.
    EXPECT_TRUE(Ask("logged/battle/sendgift", {{"gift_no", 2}}).contains("ysmg"));
    // Both players began with the same gifts, so the one sent is the whole difference.
    EXPECT_EQ(mate.Own["gifts"].size(), Me.Own["gifts"].size() + 1);
    EXPECT_EQ(At(mate.Own["gifts"], "/2/sender"), Me.Id());
}

TEST_F(WorldTest, AGiftIsPushedOnceAndPaysOnce) {
    const auto giftsIn = [&](std::int64_t seconds) {
        return std::ranges::count_if(Wait(seconds), [](const Document& push) { return push.contains("gifts"); });
    };
    // Mates give something every 180 seconds: nothing after 179, one gift a second later, and no
    // repetition after that.
    EXPECT_EQ(giftsIn(179), 0);
    EXPECT_EQ(giftsIn(1), 1);
    EXPECT_EQ(giftsIn(1), 0);
    // The first request collects 5 energy, which may exceed the limit of 100. The second is
    // refused and leaves 105, but it deletes the gift again, so a client that missed the first
    // answer gets rid of it too.
    for (const bool isGone : {false, true}) {
        const Document answer = Ask("logged/player/collectgift", {{"gift_id", 2}});
        EXPECT_EQ(At(answer, "/player/en"), 105);
        EXPECT_EQ(answer.at("gifts"), parse(R"({"2":{"del":1}})"));
        EXPECT_EQ(answer.contains("ysmg"), isGone);
    }
}

TEST_F(WorldTest, ScoresGoToTheGuildsAndToObservers) {
    // Scores go out every 3 seconds. The battle of the two other guilds is missing until the
    // player observes it.
    EXPECT_THAT(BattlesPushedIn(*this, 3), ElementsAre(Older, Younger));
    Ask("logged/battle/getbattle", {{"battle_id", Key(Foreign)}, {"add_observer", 1}});
    // The player became an observer just after a push, so 2 seconds bring nothing and the third
    // brings all three battles.
    EXPECT_THAT(BattlesPushedIn(*this, 2), IsEmpty());
    EXPECT_THAT(BattlesPushedIn(*this, 1), ElementsAre(Older, Foreign, Younger));
    Ask("logged/battle/delobserver", {{"battle_id", Foreign}});
    EXPECT_THAT(BattlesPushedIn(*this, 3), ElementsAre(Older, Younger));
}

TEST_F(WorldTest, LinesGiveTheirPointsAndTheBattleItsResult) {
    value before = Ask("logged/battle/getbattle", {{"battle_id", Older}}).at("battle_log").at("101");
    Roll("Attack", 50);
    std::int64_t line = 5;
    for (const std::int64_t points : {2, 2, 2, 3, 3}) {
        for (Document& push : Wait(120))
            for (const auto& battle : DocumentAt(push, "battle_log")) {
                if (push.contains("guilds")) continue;  // a new one
                const Document& lines = battle.value().at("fighters").as_object();
                ASSERT_EQ(lines.size(), 1u);
                for (const value& fighter : lines.begin()->value().as_array()) EXPECT_NE(fighter.at("id"), Me.Id());
            }
        const value after =
            Ask("logged/battle/getline", {{"battle_id", "101"}, {"line_no", Key(line)}}).at("battle_log").at("101");
        std::map<std::int64_t, std::int64_t> sums;
        for (const value& fighter : after.at("fighters").at(Key(line)).as_array())
            sums[At(fighter, "/tm")] += At(fighter, "/sc");
        EXPECT_EQ(Only(after.as_object(), {"finline", "sum1", "sum2", "r1", "r2"}),
                  (Document{{"finline", ++line},
                            {"sum1", sums[1]},
                            {"sum2", sums[2]},
                            {"r1", At(before, "/r1") + (sums[1] > sums[2] ? points : 0)},
                            {"r2", At(before, "/r2") + (sums[2] > sums[1] ? points : 0)}}));
        // The next turn adds its points to these totals, so each turn checks one line alone.
        before = after;
    }

    // The result arrives among the gifts, where the layout tells it apart from those of the guild
    // mates.
    const auto result =
        std::ranges::find_if(Me.Own["gifts"], [](const auto& gift) { return gift.value().at("layout") == 2; });
    ASSERT_NE(result, Me.Own["gifts"].end());
    EXPECT_EQ(Only(result->value().as_object(), {"g1", "g2", "r1", "r2", "own_sc"}),
              (Document{{"g1", 10}, {"g2", 40}, {"r1", before.at("r1")}, {"r2", before.at("r2")}, {"own_sc", 7500}}));
    // The mates' scores are left to chance, so the expected place is worked out from the last
    // line: the player is second if another owner of the same team has more than 7500.
    const bool isBeaten = std::ranges::any_of(before.at("fighters").at("9").as_array(), [](const value& owner) {
        return At(owner, "/tm") == 1 && At(owner, "/ow") == 1 && At(owner, "/sc") > 7500;
    });
    EXPECT_TRUE(result->value().at("details").as_object().contains(isBeaten ? "Line2nd" : "Line1st"));
    // The sum has to be made before the gift is collected, because collecting changes the player's
    // xp.
    const std::int64_t xp = NumberIn(Me.Wire, "xp") + At(result->value(), "/cnt");
    EXPECT_EQ(At(Ask("logged/player/collectgift", {{"gift_id", result->key()}}), "/player/xp"), xp);

    const Standing &own = Game.State<League>().Standings.at(10), &theirs = Game.State<League>().Standings.at(40);
    // One of the two guilds won, and both have done one battle. A battle counted twice, or for one
    // guild only, would show here.
    EXPECT_THAT((std::vector{own.BattlesWon + theirs.BattlesWon, own.BattlesDone, theirs.BattlesDone}), Each(1));
}

TEST_F(WorldTest, TheBackgroundRestoreBringsOnlyBattlesThatDifferButAllBelongings) {
    const value login = Ask("logged/player/init");
    // The list is pairs of a battle and the message index the client knows. Both indexes are
    // current, but the roll below makes 101 outdated. 103 stays the same and must be left out, 102
    // is given as 0 and is sent, 7 does not exist and is deleted, and the -3 and the single x at
    // the end bring nothing. 105 is not named, so it is sent as well.
    const std::string known = fmt::format("101,{},103,{},7,1,-3,0,102,0,x", At(login, "/battle_log/101/msgidx"),
                                          At(login, "/battle_log/103/msgidx"));
    Roll("Xp");
    const Document answer = Ask("logged/player/backgroundrestore", {{"battle_msg_ids", known}});
    std::set<BattleId> ids;
    for (const auto& battle : answer.at("battle_log").as_object()) ids.insert(IdOf(battle.key()));
    EXPECT_THAT(ids, ElementsAre(7, Older, Foreign, Coming));
    EXPECT_EQ(answer.at("battle_log").at("7"), (Document{{"del", 1}})) << "there is none";
    // Belongings come whole, although nothing about the skins has changed since the login.
    EXPECT_EQ(answer.at("player_skins"), login.at("player_skins"));
}

TEST_F(WorldTest, AnyLeapOfTheClockIsCaughtUpWithInFewPushes) {
    // The older battle ends 600 seconds after the start, so the first leaps stop a second before
    // that, on it and a second after it. The last one is about 24 years and must not be replayed
    // push by push.
    for (const std::int64_t seconds : std::initializer_list<std::int64_t>{0, 599, 1, 1, Hour, 7777, 9000 * Day}) {
        EXPECT_LT(Wait(seconds).size(), 200u) << seconds;
        ExpectTwoRunningBattlesAndOneToCome(*this);
    }
    const auto isNoSeasonResult = [](const auto& gift) { return !gift.value().as_object().contains("rank"); };
    // Those of the last hour: from guild mates, and results.
    EXPECT_EQ(std::ranges::count_if(Me.Own["gifts"], isNoSeasonResult), 20 + 6);
    // What has expired during the leaps must be gone.
    for (const auto& gift : Me.Own["gifts"]) EXPECT_GT(At(gift.value(), "/expts"), Now);
}

TEST_F(WorldTest, NobodyWaitsForATimeThatAWrongClockHasTold) {
    // The clock runs a day ahead while the player claims things, so the times noted for them lie
    // in the future once it is set right.
    Now += Day;
    Ask("logged/player/console", {{"param", "energy 5"}});
    Wait(0);
    ASSERT_EQ(At(Me.Wire, "/en_skir"), 1) << "the guild master offers some";
    Ask("logged/battle/claimskirmishenergy");
    Ask("logged/player/collectdailyreward");
    Ask("logged/offer/freeverify", {{"offer_id", 922}});
    // Sets the energy again after the claims, so that the growth below starts from a known 5.
    Ask("logged/player/console", {{"param", "energy 5"}});

    Now -= Day;
    World next = Restarted();
    const Player& me = next.Players.at(Me.Id());
    const std::size_t gifts = me.Own["gifts"].size();
    // Two steps on the corrected clock: 1200 seconds bring 20 points of energy at 60 seconds each
    // and 6 gifts at 180 seconds each. Results of battles may come on top, so the gifts have only
    // a lower bound.
    for (const std::int64_t time : {600, 1200}) next.Advance(Now + time);
    EXPECT_EQ(At(me.Wire, "/en"), 5 + 20);
    EXPECT_EQ(At(me.Wire, "/en_skir"), 1);
    EXPECT_GE(me.Own["gifts"].size(), gifts + 6);
    // A day after the corrected time the daily reward and the free offer must be open again,
    // though both were taken at a later time.
    next.Advance(Now + Day);
    EXPECT_EQ(me.Wire.at("dailyreward_tkn"), false);
    EXPECT_EQ(At(me.Own["offers"], "/922/cnt"), 0);
}

TEST_F(WorldTest, SavedPlayersGoOnAndADamagedFileIsRefused) {
    Roll("Attack", 30);
    World next = Restarted();
    const Document request{{"task", "logged/player/init"}, {"token", Me.Token}};
    const auto loginIn = [&](World& world) {
        return Only(world.Answer(request, Now), {"player", "gifts", "battle_log"});
    };
    EXPECT_EQ(loginIn(next), loginIn(Game));
    // The count of players goes on after a restart, so no id is given out twice.
    EXPECT_EQ(next.AddPlayer(Now).Id(), Me.Id() + 1);
    next.Advance(Now + 180);
    // Only the restarted world has moved on by 180 seconds, so it is one gift ahead of the world
    // it was saved from.
    EXPECT_EQ(next.Players.at(Me.Id()).Own["gifts"].size(), Me.Own["gifts"].size() + 1);

    // Covers a file that breaks off, a player who is a number and no document, an empty file, and
    // a broken line between good ones.
    for (const auto& [file, damaged] : {std::pair("Players.json", "{"),
                                        {"Players.json", R"({"1001":5})"},
                                        {"Game.jsonl", ""},
                                        {"Game.jsonl", "{}\n{\n{}\n"},
                                        {"Game.jsonl", "{\"players\":{\"1001\":5}}\n"}}) {
        const Engine::TemporaryFolder folder;
        folder.Write(std::string("localserver/") + file, damaged);
        try {
            SaveFiles(folder.Path()).Load();
            // Reached only if loading went through, which would mean that the damage was not
            // noticed.
            ADD_FAILURE() << damaged;
        } catch (const std::runtime_error& error) {
            // The message has to name the file, so that whoever reads it knows which one to look
            // at.
            EXPECT_THAT(error.what(), HasSubstr(file));
        }
    }
}

TEST_F(WorldTest, WhoRoseWhenLevelsNeededLessKeepsTheirLevel) {
    // Level 4 with the old limits of 600 and 1000. Today it goes from 1200 to 2500, so 700 xp
    // would be too few. The level is kept, and the xp are raised to its beginning.
    Add(Me.Wire, {{"lvl", 4}, {"xp", 700}, {"xp0", 600}, {"xp1", 1000}});
    EXPECT_EQ(Only(Restarted().Players.at(Me.Id()).Wire, {"lvl", "xp", "xp0", "xp1"}),
              (Document{{"lvl", 4}, {"xp", 1200}, {"xp0", 1200}, {"xp1", 2500}}));
}

TEST_F(WorldTest, EachPlayerHasTheirOwnBelongingsAndWhatSubjectsNoteIsSavedButNotSent) {
    const Player& other = Game.AddPlayer(Now);
    // Only this player's offer is changed. If both players shared one document, the other's count
    // would be 3 as well.
    DocumentAt(Me.Own["offers"], "901")["cnt"] = 3;
    Me.Own.List("notes").push_back("secret");
    // What is noted here belongs to the running world alone, so it must be back at 0 after the
    // restart, unlike the notes and the season.
    Me.Passing.Number("mood") = 1;
    Game.Saved.Number("season") = 4;

    World next = Restarted();
    const auto loginOf = [&](const Player& player) {
        return next.Answer({{"task", "logged/player/init"}, {"token", player.Token}}, Now);
    };
    EXPECT_EQ(At(loginOf(Me), "/offers/901/cnt"), 3);
    EXPECT_EQ(At(loginOf(other), "/offers/901/cnt"), 0);
    EXPECT_FALSE(loginOf(Me).contains("notes"));
    EXPECT_EQ(next.Players.at(Me.Id()).Own.List("notes"), array(1, "secret"));
    EXPECT_EQ(next.Players.at(Me.Id()).Passing.Number("mood"), 0);
    EXPECT_EQ(next.Saved.Number("season"), 4);
}

TEST_F(WorldTest, APlayerWhoWasSavedWithoutBelongingsGetsThemAndKeepsTheirGifts) {
    const Engine::TemporaryFolder folder;
    // The player has none of the belongings, one gift with the id 7 that is still good for an
    // hour, and a last gift 180 seconds ago. So the next gift is due at once and must get the id
    // 8, and the old one has to stay.
    folder.Write("localserver/Players.json",
                 fmt::format(R"({{"1001": {{"token": "t", "player": {}, "gifts": {{"7": {{"expts": {}}}}},
                                            "gift_ts": {}, "gift_id": 7}}}})",
                             serialize(Me.Wire), Now + Hour, Now - 180));
    World next(Game.Settings, SaveFiles(folder.Path()).Load(), Now);
    const Document login = next.Answer({{"task", "logged/player/init"}, {"token", "t"}}, Now);
    EXPECT_EQ(At(login, "/offers/901/cnt"), 0);
    EXPECT_EQ(Only(DocumentIn(login, "gifts"), {"7", "8"}).size(), 2u);
}

}  // namespace
}  // namespace Server
