// The diff of a battle, through the warehouse and the hub as the game joins them; and where attack points go.
#include "game/model/battle/BattleData.h"

#include "framework/net/connection/GameDataWarehouse.h"
#include "game/model/Root.h"
#include "game/model/battle/BattleDataHandler.h"
#include "game/model/battle/BattleLogic.h"
#include "tests/support/framework/FrameworkTest.h"

#include <fmt/format.h>

namespace Velmora {
namespace {

using namespace testing;

// Player 42 of guild 10 is alone on that guild's side of line 5.
constexpr const char* Login = R"({"player": {"id": 42, "guild": 10, "xp": 1000, "en": 100}, "battle_log": {
    "12": {"guild1": 10, "guild2": 20, "critrel": [1, 2], "fighters": {
        "4": [{"id": 43, "nm": "Bo", "tm": 1, "ow": 1, "sc": 7}],
        "5": [{"id": 42, "nm": "Ada", "tm": 1, "ow": 1, "sc": 100}, {"id": 51, "nm": "Cy", "tm": 2, "ow": 1, "sc": 30},
              {"id": 52, "nm": "Di", "tm": 2, "ow": 1, "sc": 20}, {"id": 53, "nm": "Ed", "tm": 2, "ow": 0, "sc": 90}]}},
    "13": {"typ": "event", "fighters": {"0": [{"id": 42, "nm": "Ada", "sc": 5}, {"id": 60, "nm": "Fe", "sc": 6}]}}}})";

// Answers the player's own roll: the score goes from 100 to 150, experience rises by 10 and energy
// falls by 1. The text must begin with its opening brace, because a test below skips that
// character to put a request id in front.
constexpr const char* Roll = R"({"move": {"type": "Attack", "val": 50}, "player": {"id": 42, "xp": 1010, "en": 99},
    "battle_log": {"12": {"fighters": {"5": [{"id": 42, "sc": 150}]}}}})";

// The fighters are pasted into the list as raw JSON. Doubled braces are how fmt writes a single
// one.
std::string OnLine5(std::string_view fighters) {
    return fmt::format(R"({{"battle_log": {{"12": {{"fighters": {{"5": [{}]}}}}}}}})", fighters);
}

// "Ada 100>150, (Ed 90)": a score that stays is named once, and a guest on the line stands in brackets.
std::string TextOf(const BattleData::Team& team) {
    std::vector<std::string> texts;
    for (const auto& fighter : team) {
        std::string text = fmt::format("{} {}", fighter.Name, fighter.PreviousScore);
        if (fighter.ScoreDiff() != 0) text += fmt::format(">{}", fighter.CurrentScore);
        texts.push_back(fighter.LineOwner ? text : "(" + text + ")");
    }
    return fmt::to_string(fmt::join(texts, ", "));
}

// Sends documents through the warehouse, which feeds both the handler and the root, and collects
// the diffs that reach the hub.
struct BattleDiff : FrameworkTest {
    BattleDiff() {
        _owner.Listen<BattleActionEventData>([this](const BattleActionEventData& event) { Heard.push_back(event); });
        // The login comes before the listening starts, so that the first diff of each test has
        // earlier scores to compare with.
        Receive(Login);
        Handler.ListenToBattle(12, 5);
    }

    // Steps the frames so that the hub can deliver, then hands over the one diff or nothing.
    // Emptying Heard on the way keeps a diff from being taken for the answer to the next document.
    std::optional<BattleActionEventData> Receive(std::string_view document) {
        Warehouse.OnNetworkDataReceived(ParseFrame(document, Core().Logger));
        StepFrames(2);
        EXPECT_LE(Heard.size(), 1);
        if (Heard.empty()) return std::nullopt;
        return std::exchange(Heard, {}).front();
    }

    std::vector<BattleActionEventData> Heard;
    const std::shared_ptr<Bridge::Root> Root = std::make_shared<Bridge::Root>();
    BattleDataHandler Handler{&Core().Logger, &Core().EventsHub};
    // Comes last because it is built from the handler and the root, and members are initialised in
    // the order of their declaration.
    GameDataWarehouse Warehouse{Core().Logger, _owner.Late([](NetworkResponseArrived) {}), &Handler, Root};
};

TEST_F(BattleDiff, OfTheOwnRollIsLoggedAndComesBeforeTheMoveAndTheLog) {
    std::vector<std::string> order;
    // The listeners are added in another order than the one expected, so the result cannot stem
    // from the order of subscription.
    _owner.Listen<Bridge::BattleMove>([&] { order.push_back("move"); });
    _owner.Listen<Bridge::BattleLog>([&] { order.push_back("log"); });
    _owner.Listen<BattleActionEventData>([&] { order.push_back("diff"); });
    // Must come before the answer, so that the diff can carry request id 7.
    Handler.BattleMoveSent(7);

    BattleData diff = Receive(Roll).value().Data;
    EXPECT_THAT(order, ElementsAre("diff", "log", "move"));
    // The login was update 1, so this is 2. Team 2 has 30 + 20 + 90 = 140: the guest's score
    // counts for the line too.
    EXPECT_THAT(Log(), Contains("[BATTLE_DATA] update id(s): 2\nrequest id: 7\nbattle id: 12\n lines:\nline index: 5\n"
                                "score team 1: 150\nscore team 2: 140\nteam 1: id: 42 score: 50\nteam 2: \n"
                                "player id: 42\nxp: 10\nenergy: -1"));
    EXPECT_TRUE(diff.IsMyPlayerData);
    EXPECT_EQ(diff.TryGetLineScoreChange(5), (LineScore{50, 0}));
    EXPECT_EQ(diff.TryGetLinePlayerScoreChange(5, 42), 50);
    EXPECT_EQ(diff.TryGetLinePlayerScoreChange(5, 51), 0);
    EXPECT_FALSE(diff.TryGetLineScore(4) || diff.TryGetLineScoreChange(4) || diff.TryGetFullTeams(4) ||
                 diff.TryGetLinePlayerScoreChange(4, 43));

    EXPECT_THAT(diff.UpdateNumbers(), ElementsAre(Root->BattleMove.UpdateNumber()));
    // Numbers already known are skipped and the order of arrival stays: 2, then 5, 2, 5, 3 gives
    // 2, 5, 3.
    diff.AddUpdate(std::array{5, 2, 5, 3});
    EXPECT_THAT(diff.UpdateNumbers(), ElementsAre(2, 5, 3));
}

TEST_F(BattleDiff, ComparesTheFightersOfALine) {
    // The changed fighters are those whom the update names, even if the score stays. The full team
    // is sorted by current score with guests at the end, so Ed stands last with 90. The newcomer
    // starts from 0 and makes 30 + 30 + 20 + 90 = 170. The one who leaves falls to 0 among the
    // changed and is gone from the full team, while the unknown 99 is ignored.
    const struct {
        const char *What, *Fighters;
        const char *Changed, *Full;  // of the opponents
        LineScore Score;
    } cases[] = {
        {"somebody else's roll", R"({"id": 52, "sc": 35})", "Di 20>35", "Di 20>35, Cy 30, (Ed 90)", {100, 155}},
        {"an emoji alone", R"({"id": 51, "em": 3})", "Cy 30", "Cy 30, Di 20, (Ed 90)", {100, 140}},
        {"a newcomer, behind their equal",
         R"({"id": 54, "nm": "Gu", "tm": 2, "ow": 1, "sc": 30})",
         "Gu 0>30",
         "Cy 30, Gu 0>30, Di 20, (Ed 90)",
         {100, 170}},
        {"one leaves",
         R"({"id": 51, "del": 1}, {"id": 99, "del": 1}, {"id": 53, "sc": 91})",
         "(Ed 90>91), Cy 30>0",
         "Di 20, (Ed 90>91)",
         {100, 111}},
        {"one changes sides", R"({"id": 51, "tm": 1})", "", "Di 20, (Ed 90)", {130, 110}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.What);
        // Filled directly, past the warehouse, so that every case starts from the login's scores.
        Root->Clear();
        Root->Update(Login);
        const BattleData diff = Receive(OnLine5(c.Fighters)).value().Data;
        EXPECT_EQ(TextOf(diff.Lines.at(0).FightersTeam2), c.Changed);
        EXPECT_EQ(TextOf(diff.TryGetFullTeams(5).value().Team2), c.Full);
        EXPECT_EQ(diff.TryGetLineScore(5), c.Score);
        // The score in the diff must agree with the one that the model itself works out.
        EXPECT_EQ(Root->BattleLog.GetBattle(12)->Actions().GetLineScore(10, 5), c.Score);
        EXPECT_FALSE(diff.IsMyPlayerData);
    }
}

TEST_F(BattleDiff, PutsTheOwnSideFirstInEachKindOfBattle) {
    // The player moves to guild 20, the battle's second guild, so its fighters must now come
    // first. With these sums the score is the sum plus the change: 2000 + 3 = 2003 and 1000 + 1 =
    // 1001, not the total of the line.
    Root->Update(R"({"player": {"guild": 20}, "battle_log": {"12": {"finline": 6, "sum1": 1000, "sum2": 2000}}})");
    const auto line = Receive(OnLine5(R"({"id": 42, "sc": 101}, {"id": 51, "sc": 33})")).value().Data.Lines.at(0);
    EXPECT_EQ(TextOf(line.FightersTeam1), "Cy 30>33");
    EXPECT_EQ(TextOf(line.FullTeam2), "Ada 100>101");
    EXPECT_EQ(std::pair(line.CurrentScoreTeam1, line.CurrentScoreTeam2), std::pair(2003L, 1001L));

    // An event has no guilds, so both fighters stand on the first side, 9 + 6 = 15 against 0. The
    // diff counts as the player's own although the document has no player part.
    Handler.ListenToBattle(13, 0);
    const BattleData boss =
        Receive(R"({"battle_log": {"13": {"fighters": {"0": [{"id": 42, "sc": 9}]}}}})").value().Data;
    EXPECT_EQ(TextOf(boss.Lines.at(0).FullTeam1), "(Ada 5>9), (Fe 6)");
    EXPECT_EQ(boss.TryGetLineScore(0), (LineScore{15, 0}));
    EXPECT_TRUE(boss.IsMyPlayerData);
}

TEST_F(BattleDiff, TellsOnlyOfTheCritOfItsOwnUpdate) {
    const auto crit = Receive(R"({"battle_log": {"12": {"critrel": [51, 42], "fighters": {"5": []}}}})").value().Data;
    EXPECT_EQ(std::pair(crit.CritAttackerId, crit.CritOpponentId), std::pair(51L, 42L));
    // The roll names no crit, so the pair from the update before must not show up again.
    EXPECT_EQ(Receive(Roll).value().Data.CritAttackerId, 0);
}

TEST_F(BattleDiff, OfThePlayerAloneHasNoBattle) {
    const auto [diff, forceUpdate] = Receive(R"({"player": {"id": 42, "en": 105}})").value();
    // The document names no battle, so those lines are left out. Experience was not sent and shows
    // a change of 0, while the current value is still the 1000 from the login.
    EXPECT_EQ(diff.ToString(), "update id(s): 2\nrequest id: 0\nplayer id: 42\nxp: 0\nenergy: 5");
    EXPECT_EQ(diff.PlayerCurrentXp, 1000);
    EXPECT_FALSE(forceUpdate);
}

TEST_F(BattleDiff, GoesByTheFirstBattleAndItsFirstLine) {
    // Keeps apart two results that look alike: "lines" is a diff without any line, "no diff" means
    // that nothing was sent. Each document has an empty player part.
    const auto linesOf = [&](std::string_view battles) -> std::string {
        const auto event = Receive(fmt::format(R"({{"player": {{}}, "battle_log": {{{}}}}})", battles));
        if (!event) return "no diff";
        std::string text = "lines";
        for (const auto& line : event->Data.Lines) text += fmt::format(" {}", line.LineIndex);
        return text;
    };
    EXPECT_EQ(linesOf(R"("12": {"fighters": {"5": [], "4": []}}, "13": {"fighters": {"0": []}})"), "lines 5 4");
    EXPECT_EQ(linesOf(R"("12": {"fighters": {"4": [], "5": []}})"), "no diff");
    EXPECT_EQ(linesOf(R"("13": {"fighters": {"5": []}}, "12": {"fighters": {"5": []}})"), "no diff");
    // Keys that are no numbers and values of the wrong kind are passed over when the first battle
    // and line are sought.
    EXPECT_EQ(linesOf(R"("x": {}, "11": 0, "12": {"fighters": {"y": [], "5": [], "5": 1}})"), "lines 5");
    EXPECT_EQ(linesOf(R"("12": {"r1": 1})"), "lines");
    EXPECT_EQ(linesOf(R"("14": {"fighters": {"5": []}})"), "lines");
    // Without the player part, a battle that brings no fighters gives no diff, unlike two lines of
    // this kind above.
    EXPECT_FALSE(Receive(R"({"battle_log": {"12": {"r1": 2}}})"));

    Handler.ListenToBattleAllLines(12);
    EXPECT_EQ(linesOf(R"("12": {"fighters": {"7": [{"id": 1}], "4": []}})"), "lines 7 4");
    EXPECT_FALSE(Receive(Roll).value().ForceUpdate);

    Handler.ListenToBattleAllLines(0);
    EXPECT_EQ(linesOf(""), "no diff");
}

TEST_F(BattleDiff, IsForcedWhileNoRollAwaitsItsAnswer) {
    const auto isForced = [&](std::string_view document) { return Receive(document).value().ForceUpdate; };
    const std::string othersRoll = OnLine5(R"({"id": 51, "sc": 31})");
    const char* othersCrit = R"({"player": {"sh": 2},
        "battle_log": {"12": {"critrel": [51, 42], "fighters": {"5": [{"id": 51, "sc": 60}]}}}})";
    EXPECT_TRUE(isForced(othersRoll));
    // The second round shows that the waiting can start anew. Neither a player update nor somebody
    // else's crit ends it; the own roll does, and is itself not yet forced.
    for (const int requestId : {11, 12}) {
        Handler.BattleMoveSent(requestId);
        EXPECT_FALSE(isForced(R"({"player": {"id": 42, "en": 101}})"));
        EXPECT_FALSE(Receive(othersCrit).value().Data.IsMyPlayerData);
        EXPECT_FALSE(isForced(othersRoll));
        EXPECT_FALSE(isForced(Roll));
        EXPECT_TRUE(isForced(othersRoll));
    }
    Handler.BattleMoveSent(13);
    // Gives up the waiting, so even the player's own roll is forced.
    Handler.ClearPreviousMoveRequestId();
    EXPECT_TRUE(isForced(Roll));

    // Other requests of the player may be answered before the roll.
    const auto answer = [](int requestId) { return fmt::format(R"({{"req_id": {}, {})", requestId, Roll + 1); };
    // The answer is the roll with a request id put in front, its own brace skipped. The reply to
    // 14 does not end the waiting for 15.
    Handler.BattleMoveSent(15);
    EXPECT_TRUE(isForced(answer(14)));
    EXPECT_FALSE(isForced(answer(15)));
    EXPECT_TRUE(isForced(othersRoll));
}

struct AttackPoints : FrameworkTest {};

TEST_F(AttackPoints, GoToTheFirstOwnLineThatIsNotFinished) {
    Bridge::Root root;
    root.Update(R"({"player": {"id": 42, "guild": 10}, "battle_log": {
        "3": {"guild1": 30, "guild2": 10, "livets": 3000, "linesec": 100, "linescnt": 3},
        "2": {"typ": "tournament", "guild1": 10, "livets": 1100, "linesec": 100, "linescnt": 5,
              "fighters": {"0": [{"id": 42, "ow": 0}], "2": [{"id": 42, "ow": 1}]}},
        "1": {"guild1": 10, "livets": 1000, "linesec": 100, "linescnt": 5, "fighters": {"1": [{"id": 42, "ow": 1}]}},
        "4": {"guild1": 10, "livets": 800, "linesec": 100, "linescnt": 9, "fighters": {"0": [{"id": 43, "ow": 1}]}},
        "5": {"typ": "event", "livets": 1, "endts": 9000, "fighters": {"0": [{"id": 42, "ow": 1}]}}}})");
    // Built once before the loop, so it has to read the server's time from the root at each
    // question.
    const BattleLogic logic(root);
    const std::pair<int, const char*> cases[] = {{700, ""},     {900, "1/1"},  {1199, "1/1"},
                                                 {1200, "2/2"}, {1400, "3/0"}, {3100, ""}};
    for (const auto& [now, expected] : cases) {
        root.ServerTimestamp.Set(now);
        // Gathers every place that shows points, including battles 0 and 6, which do not exist, so
        // a second place would show up in the text.
        std::string shown;
        for (int battle = 0; battle <= 6; ++battle)
            for (int line = 0; line < 5; ++line)
                if (logic.ShowAttackPoints(battle, line)) shown += fmt::format("{}/{}", battle, line);
        EXPECT_EQ(shown, expected) << now;
        // Battle -1 shows points at each of these times, even when no real line does.
        EXPECT_TRUE(logic.ShowAttackPoints(-1, 3));
    }
}

}  // namespace
}  // namespace Velmora
