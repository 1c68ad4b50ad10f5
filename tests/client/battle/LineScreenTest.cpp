/*
 * Tests the screen of a single battle line, from the placing of fighters and the state of a line
 * to scores, attacks, outcomes, previews and emojis. The fixture opens a line in the local world,
 * pushes partial battle updates as the server would send them, and reads labels, figures and
 * plates from the scene. The player's own score is the special case: it reaches the data at once
 * but is shown only when a ScoreUpdateExecute event releases it or the line ends. Most of the
 * tests run for both products, whose screens differ in places.
 */
#include "client/battle/scene/BattleHero.h"
#include "client/battle/scene/BattlePlayerVisualization.h"
#include "client/battle/scene/HeroPlaces.h"
#include "client/hero/figure/Cosmetics.h"
#include "client/hero/figure/HeroRenderer.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Window.h"
#include "engine/motion/Animator.h"
#include "tests/client/battle/LineTest.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

TEST(HeroPlacesTest, OwnersComeFirstAndAHelpingPlayerStandsApart) {
    // A capital is an owner of the line; the player is "m" or "M".
    const struct {
        // In "Amb" the owner A takes the first place, the second stays free for another owner, b
        // stands third, and the helping player m gets the sixth, apart from the team. In "AMb" the
        // player owns the line and stands among the team, so the sixth is empty. Whoever finds no
        // place is left out, as e is in "Abcde".
        std::string Fighters, Places;  // five, then the player's own
    } cases[] = {{"", "......"},      {"Abc", "A.bc.."},    {"aB", "..aB.."},    {"ABCd", "ABCd.."},
                 {"Amb", "A.b..m"},   {"AMb", "AMb..."},    {"m", ".....m"},     {"Abcde", "A.bcd."},
                 {"Abcmd", "A.bcdm"}, {"Abcdem", "A.bcdm"}, {"ABCDEM", "ABCDEM"}};
    for (const auto& c : cases) {
        BattleData::Team team;
        // The id is the small letter's code, so "m" and "M" are both the player, while the case
        // decides only who owns the line.
        for (const char letter : c.Fighters)
            team.push_back({.Id = std::tolower(letter), .Name = {letter}, .LineOwner = std::isupper(letter) != 0});
        HeroPlaces places = AssignPlaces(team, 5, 'm');
        // The player's own place is appended as the sixth, and empty places are null and print as
        // dots.
        places.Team.push_back(places.Mine);
        std::string shown;
        for (const auto* fighter : places.Team) shown += fighter ? fighter->Name : ".";
        EXPECT_EQ(shown, c.Places) << c.Fighters;
    }
}

TEST(LineStateTest, OnlyTheServerFinishesALineWhoseTimeIsUp) {
    Bridge::Root root;
    root.Update(R"({"battle_log": {"7": {"livets": 1000, "linesec": 60, "linescnt": 3}}})");
    const struct {
        int FinishedLines;
        std::int64_t Now;
        LineState OfLine1;
    } cases[] = {{0, 999, LineState::Upcoming},  {0, 1000, LineState::Open},     {1, 1119, LineState::Open},
                 {1, 1120, LineState::TimeIsUp}, {2, 1120, LineState::Finished}, {2, 1119, LineState::Finished}};
    for (const auto& c : cases) {
        root.Update(fmt::format(R"({{"battle_log": {{"7": {{"finline": {}}}}}}})", c.FinishedLines));
        EXPECT_EQ(LineStateOf(root.BattleLog.GetBattle(7).get(), 1, c.Now), c.OfLine1) << &c - cases;
    }
    EXPECT_EQ(LineStateOf(nullptr, 1, 1000), LineState::Unknown);
}

class LineScreenTest : public LineTest, public testing::WithParamInterface<std::string> {
protected:
    LineScreenTest() : LineTest(GetParam()) {}

    std::int64_t Me() { return Data().Player.Id.Value; }
    std::int64_t IdOn(const std::string& place) { return Find(place)->Get<BattleHero>()->FighterId(); }
    std::string Scores() { return TextOf("Scores/Score1") + ":" + TextOf("Scores/Score2"); }
    // Only the sideways distance counts, because the overhead point is above the home spot anyway.
    // Up to 10 units are allowed for the figure's own movement.
    bool IsAtHome(const std::string& place) {
        const Vector2 way = Find(place + "/Overhead")->WorldPosition() - Find(place + "/Home")->WorldPosition();
        return std::abs(way.X) < 10;
    }

    std::vector<Ref<BattlePlayerVisualization>> Plates() { return Find("Plates")->GetAll<BattlePlayerVisualization>(); }
    // Counts pairs of an active hero and an active plate that overlap, so a face under two plates
    // counts twice. The face is taken as a box 40 wide, from 55 to 10 units below the overhead
    // point.
    int CoveredFaces() {
        int covered = 0;
        for (const auto& hero : Find("Teams")->GetAll<BattleHero>()) {
            if (!hero->Object().IsActive()) continue;
            const Vector2 top = hero->Object().Find("Overhead")->WorldPosition();
            const Rect face{top - Vector2{20, 55}, top + Vector2{20, -10}};
            covered += static_cast<int>(std::ranges::count_if(Plates(), [&](const auto& plate) {
                const Rect bounds = plate->Object().WorldBounds();
                return plate->Object().IsActive() && !bounds.Overlap(face).IsEmpty();
            }));
        }
        return covered;
    }

    // An update of battle 101. `members` stand beside the fighter's id.
    void Push(int line, std::int64_t id, bool isAlly, const std::string& members) {
        // The server numbers teams by guild order, not by side. If the player's guild is the
        // second, an ally gets team 2 and an enemy team 1.
        const bool isFirst = (Data().BattleLog.GetBattle(101)->Guild1Id.Value == Data().Player.GuildId.Value) == isAlly;
        Fill(fmt::format(R"({{"battle_log": {{"101": {{"fighters": {{"{}": [{{"id": {}, "tm": {}, {}}}]}}}}}}}})", line,
                         id, isFirst ? 1 : 2, members));
        StepFrames(2);
    }
    void Score(int line, std::int64_t id, bool isAlly, int score) {
        Push(line, id, isAlly, fmt::format(R"("sc": {})", score));
    }

    // Mates from the other lines come to help, and score high.
    void CallToLine(int line, bool isAlly, int count) {
        // Searches the lines in turn for mates who are not on the wanted line yet, until `count`
        // is used up. It counts down with each push, so four helpers score 20520, 19890, 19260 and
        // 18630.
        for (int other = 0; other < 10; ++other) {
            const auto battle = Data().BattleLog.GetBattle(101);
            const auto teams = battle->Actions().GetLineFighters(Data().Player.GuildId.Value, other);
            for (const auto& mate : isAlly ? teams.Team1 : teams.Team2)
                if (count > 0 && !battle->Actions().GetFighterAtLine(mate->Id.Value, line))
                    Push(line, mate->Id.Value, isAlly,
                         fmt::format(R"("ow": 0, "sc": {}, "nm": "{}", "cc": "{}", "skin": [{}])",
                                     18'000 + 630 * count--, mate->NameData.Value, mate->CountryCode.Value,
                                     fmt::join(mate->Skin.Value.GetRawData(), ", ")));
        }
    }

    // The answer to a roll, without the dice that would release it.
    void ScoreMyself(int line, int score) {
        // The roll has to be under way before the score arrives, as that is what makes the client
        // hold the score back. The test must raise ScoreUpdateExecute itself to show it.
        Answer("logged/battle/move");
        ASSERT_TRUE(Gameplay().BattleActions.BattleRollDices({.BattleId = 101, .Line = line}));
        Settle();
        Push(line, Me(), true, fmt::format(R"("ow": 0, "sc": {})", score));
    }

    void LetFiguresDress() {
        ASSERT_TRUE(WaitUntil([] { return !Cosmetics::SharedBundle()->IsStandIn(); }));
        for (int i = 0; i < 10; ++i) {
            Settle();
            StepFrames(3);
        }
    }
};

TEST_P(LineScreenTest, OthersScoreAtOnceAndTheOwnMoveWaitsForItsRelease) {
    GoHome();
    EXPECT_TRUE(Root().GetBelow<BattlePanel>()) << "it is made behind the loading screen";
    // Home must not load the battle by itself, although the panel already exists.
    EXPECT_THAT(TakeTasks(), Not(Contains("logged/battle/getbattle")));
    OpenLine(6);
    LetFiguresDress();
    EXPECT_TRUE(Window::Current().KeepsScreenAwake());
    EXPECT_EQ(Scores(), "0:0");
    EXPECT_EQ(TextOf("Backdrop/Number"), "VII");
    EXPECT_EQ(IdOn("MyHero"), Me());
    EXPECT_FALSE(IsShown("AllyPlate2/Place")) << "the player has not fought here yet";
    EXPECT_FALSE(IsShown("Ally1"));
    EXPECT_FALSE(IsShown("OtherAllies/Text"));

    // Three scores arrive, but the player's 50 is held back, so the sum is 30:40 and the own plate
    // still says 0.
    ScoreMyself(6, 50);
    Score(6, IdOn("Ally2"), true, 30);
    Score(6, IdOn("Enemy0"), false, 40);
    StepSeconds(0.8);
    EXPECT_EQ(Scores(), "30:40");
    EXPECT_EQ(TextOf("ScoringUsers/Enemies/Gain"), "+40");
    EXPECT_EQ(TextOf("AllyPlate2/Score"), "0");
    EXPECT_EQ(TextOf("AllyPlate2/Place"), "3");
    EXPECT_TRUE(IsAtHome("MyHero"));
    StepSeconds(1);
    TakePictures(_product + "-line");

    // Releases the held score. It flies first, so the sum changes only later, to 30 + 50 = 80.
    GameServices::Rise(ScoreUpdateExecute(Data().UpdateNumber(), {0, -300}));
    StepSeconds(0.4);
    EXPECT_EQ(Scores(), "30:40");                          // it is still flying
    EXPECT_EQ(IsAtHome("MyHero"), _product == "kestrow");  // there the hero has a pistol
    StepSeconds(0.15);
    const auto givesWay = [](const auto& plate) { return plate->Object().template Get<CanvasGroup>()->Alpha() < 0.5f; };
    EXPECT_EQ(std::ranges::any_of(Plates(), givesWay), _product == "velmora") << "to a fighter who runs by";
    TakePicture(_product + "-attack");
    StepSeconds(2);
    EXPECT_EQ(Scores(), "80:40");
    EXPECT_EQ(TextOf("AllyPlate2/Score"), "50");
    EXPECT_TRUE(IsAtHome("MyHero"));  // although the view has moved meanwhile
    EXPECT_TRUE(std::ranges::none_of(Plates(), givesWay));
    EXPECT_FLOAT_EQ(Find("Stage")->LocalPosition().X, -100);

    // After a crit the hero has struck already.
    ScoreMyself(6, 60);
    // Has to come before the release, which would otherwise send the hero running to strike a
    // second time.
    GameServices::Rise(SkipHeroAttackEventData{Me()});
    GameServices::Rise(ScoreUpdateExecute(Data().UpdateNumber(), {}));
    StepSeconds(0.4);
    EXPECT_TRUE(IsAtHome("MyHero"));

    // A crit of the other side strikes whom it names, and no owner of the line.
    StepSeconds(2);
    if (_product == "velmora") {
        // The pair in "critrel" is the attacker and the target, here Enemy0 and Ally2. The score
        // in the same update sets off the attack.
        Fill(fmt::format(
            R"({{"battle_log": {{"101": {{"critrel": [{0}, {1}], "fighters": {{"6": [{{"id": {0}, "sc": 45}}]}}}}}}}})",
            IdOn("Enemy0"), IdOn("Ally2")));
        StepSeconds(0.3);
        Score(6, IdOn("Enemy0"), false, 46);  // a second attack does not turn the attacker from the first
        StepSeconds(0.3);
        EXPECT_LT((Find("Enemy0/Figure")->WorldPosition() - Find("Ally2/AttackSpot")->WorldPosition()).Length(), 1);
    }

    // Another line has its own ground, and the view begins in the middle again.
    Tap("LineHeader/Back");
    StepSeconds(0.5);
    EXPECT_FALSE(Window::Current().KeepsScreenAwake());
    OpenLine(9);
    EXPECT_FALSE(IsShown("MyHero"));
    EXPECT_EQ(IdOn("Ally1"), Me());
    EXPECT_NEAR(Find("Ally0")->WorldPosition().X, Find("Left0")->WorldPosition().X, 0.1);
    // The stage slides against the leader: 100 when the enemies lead, 0 when level and -100 when
    // the own guild leads.
    for (const auto& [ally, enemy, stage] : {std::tuple{0, 10, 100}, {10, 10, 0}, {10, 0, -100}}) {
        GameServices::Rise(ScoreUpdatedEventData{ally, enemy});
        StepSeconds(1.1);
        EXPECT_FLOAT_EQ(Find("Stage")->LocalPosition().X, stage) << ally << ":" << enemy;
    }

    // Four helpers on each side are more than there are places, which leaves two on either side to
    // the "+2" labels.
    for (const bool isAlly : {true, false}) CallToLine(9, isAlly, 4);
    LetFiguresDress();
    StepSeconds(2);
    TakePictures(_product + "-line-crowded");
    EXPECT_EQ(CoveredFaces(), 0);
    EXPECT_EQ(TextOf("OtherAllies") + TextOf("OtherEnemies"), "+2+2");
    if (_product == "kestrow") {
        EXPECT_EQ(Find("ScoringUsers/Enemies")->Children().size(), 2u);
    } else {
        EXPECT_FALSE(IsShown("ScoringUsers/Gain"));
        // Moving the view pushes one more enemy out of sight, and the label counts that one too.
        Drag({-200, 0}, {200, 0});
        StepSeconds(1);
        EXPECT_EQ(TextOf("OtherEnemies"), "+3");  // one of them is beyond the edge now
    }
    Tap("LineHeader/Share");
    Settle();
    EXPECT_THAT(TakeTasks(), Contains("logged/guild/addchat"));
    EXPECT_FALSE(IsShown("LineHeader/Share"));
}

TEST_P(LineScreenTest, AScoreThatArrivesTogetherWithTheOwnMoveDoesNotReleaseIt) {
    GoHome();
    OpenLine(6);
    // The updates are built by hand here because Push steps frames after each one, and the two
    // have to arrive together.
    const bool isFirst = Data().BattleLog.GetBattle(101)->Guild1Id.Value == Data().Player.GuildId.Value;
    const auto scored = [&](std::int64_t id, bool isAlly, int score) {
        return fmt::format(
            R"({{"battle_log": {{"101": {{"fighters": {{"6": [{{"id": {}, "tm": {}, "sc": {}}}]}}}}}}}})", id,
            isAlly == isFirst ? 1 : 2, score);
    };
    Answer("logged/battle/move");
    ASSERT_TRUE(Gameplay().BattleActions.BattleRollDices({.BattleId = 101, .Line = 6}));
    Settle();
    // The zero byte and line break separate two updates within one delivery. The enemy's score
    // must not be taken for the release of the player's.
    Fill(scored(IdOn("Enemy0"), false, 40) + '\0' + '\n' + scored(Me(), true, 50));
    StepSeconds(0.8);
    EXPECT_EQ(Scores(), "0:40");
    // The data has the 50 already. Only the screen holds it back.
    EXPECT_EQ(Data().BattleLog.GetBattle(101)->Actions().GetLineScore(Data().Player.GuildId.Value, 6).Team1, 50);
}

TEST_P(LineScreenTest, AMateWhoScoresDuringTheOwnRollKeepsTheirPlaceAndEmoji) {
    GoHome();
    OpenLine(6);
    constexpr int Mate = 901;
    // With no score the mate stands behind the other ally, at Ally3. Scoring 30 later moves them
    // up to Ally2.
    Push(6, Mate, true, R"("ow": 0, "sc": 0)");
    const std::int64_t other = IdOn("Ally2");
    ASSERT_EQ(IdOn("Ally3"), Mate);
    ScoreMyself(6, 50);
    // Looks the plate up by fighter and not by place, since the mate changes places during the
    // test.
    const auto hasEmoji = [&] {
        for (const auto& plate : Plates())
            if (plate->FighterId() == Mate) return plate->Object().Find("Bubble")->IsActiveInHierarchy();
        return false;
    };
    if (_product == "kestrow") {
        Push(6, Mate, true, R"("em": 526)");
        EXPECT_TRUE(WaitUntil(hasEmoji));
    }
    Score(6, Mate, true, 30);
    EXPECT_EQ(IdOn("Ally2"), Mate);
    // Releasing the player's score lays out the line again, and must neither swap the two mates
    // back nor drop the emoji.
    GameServices::Rise(ScoreUpdateExecute(Data().UpdateNumber(), {}));
    StepSeconds(1);
    EXPECT_EQ(IdOn("Ally2"), Mate);
    EXPECT_EQ(IdOn("Ally3"), other);
    EXPECT_EQ(hasEmoji(), _product == "kestrow");
}

TEST_P(LineScreenTest, ALineThatEndsInMidRollCountsItAndIsAskedForUntilTheServerHasFinishedIt) {
    GoHome();
    OpenLine(5);
    EXPECT_EQ(TextOf("AttackBonus/Percent"), "+50%");
    // A factor of 1.2 is shown as +20%, and the bonus of mount 601 is added to it.
    Fill(R"({"setup": {"skirmishbon": 1.2}})");
    Fill(R"({"player": {"horse": {"id": 601, "ts": -1}}})");
    StepSeconds(2.1);
    EXPECT_EQ(TextOf("AttackBonus/Percent"), fmt::format("+{}%", 20 + Data().StaticSkins.Get(601)->AttackBonus.Value));
    EXPECT_TRUE(IsShown("AttackBonus/Mount"));
    const std::int64_t end = Data().BattleLog.GetBattle(101)->Actions().GetLineTimestamps(5).End;
    // Jumps to 4 seconds before the line's end. The step that follows leaves less than 3, when the
    // timer shows its ending state.
    _clock->Advance(static_cast<double>(end - GameServices::GetCurrentTimestamp() - 4));
    StepSeconds(1.1);
    EXPECT_TRUE(IsShown("LineTimer/Ending"));
    ScoreMyself(5, 50);
    EXPECT_EQ(Scores(), "0:0");

    // The server's clock lags.
    Answer("logged/battle/getline");
    // The new line length puts the line's end behind the client's clock, while the server has not
    // counted the line as finished.
    Fill(R"({"battle_log": {"101": {"linesec": 119, "fighters": {}}}})");
    Settle();
    TakeRequests();
    StepSeconds(1.5);
    Settle();
    // The end of the line shows the held 50 without any release event, so the roll is not lost to
    // the outcome.
    EXPECT_EQ(Scores(), "50:0");
    EXPECT_FALSE(IsShown("RollArea"));
    EXPECT_EQ(TextOf("LineOutcome/Winner"), Data().Guilds.GetGuild(Data().Player.GuildId.Value)->Name.Value);
    if (_product == "velmora") {
        const auto faceOn = [&](const std::string& place) {
            return AvatarEmotion(Find(place + "/Figure")->Get<HeroRenderer>()->Animator()->GetInteger("emotion"));
        };
        EXPECT_EQ(faceOn("MyHero"), AvatarEmotion::Happy);
        EXPECT_EQ(faceOn("Enemy0"), AvatarEmotion::Crying);
    }
    EXPECT_FALSE(Screen()->ShouldPlayMusic());
    EXPECT_GE(std::ranges::count(TakeTasks(), "logged/battle/getline"), 1);

    Fill(R"({"battle_log": {"101": {"finline": 6, "fighters": {}}}})");
    StepSeconds(1.2);
    Settle();
    // Drops requests that were still under way when the count came, so that only new ones would
    // fail the check.
    TakeRequests();
    StepSeconds(2.5);
    EXPECT_THAT(TakeTasks(), Not(Contains("logged/battle/getline")));
}

TEST_P(LineScreenTest, AForeignLineIsObservedAsAPreviewAndAnUnknownOneFillsWhenItComes) {
    GoHome();
    // Battle 102 isn't the player's and its details are not loaded yet, so the screen opens
    // without a countdown or fighters, then fills once GetBattle has brought them.
    OpenLine(2, 102);
    EXPECT_EQ(Scores(), "0:0");
    EXPECT_FALSE(IsShown("LineTimer/Countdown"));
    EXPECT_FALSE(IsShown("RollArea"));
    EXPECT_TRUE(IsShown("LineOutcome/Forgotten"));
    Gameplay().BattleActions.GetBattle(102, false);
    Settle();
    StepFrames(3);
    EXPECT_TRUE(IsShown("Enemy0") && IsShown("LineOutcome/Nobody"));
    Tap("LineHeader/Back");
    StepSeconds(0.5);

    TakeRequests();
    // A preview signs the player up as an observer, and closing it by a tap beside it has to sign
    // them off again.
    OpenLine(3, 102, true);
    EXPECT_THAT(TakeRequests(), Contains(HasSubstr(R"("add_observer":1)")));
    LetFiguresDress();
    EXPECT_TRUE(IsShown("Main"));
    EXPECT_FALSE(IsShown("LineHeader/Share") || IsShown("Emojis/Toggle"));
    EXPECT_FALSE(Window::Current().KeepsScreenAwake());
    TakePictures(_product + "-line-preview");
    Tap(Vector2{0, -440});
    StepSeconds(0.5);
    Settle();
    EXPECT_FALSE(Screen());
    EXPECT_THAT(TakeTasks(), ElementsAre("logged/battle/delobserver"));
}

TEST_P(LineScreenTest, NobodyIsSaidToHaveWonALineWhoseFightersDidNotCome) {
    GoHome();
    Answer("logged/battle/getbattle");
    Fill(R"({"battle_log": {"950": {"guild1": 10, "guild2": 20, "linescnt": 3, "finline": 3, "linesec": 60, "endts": 5,
                                    "fighters": {}}}})");
    OpenLine(0, 950);
    EXPECT_FALSE(IsShown("LineOutcome"));
    Fill(R"({"battle_log": {"950": {"fighters": {"0": []}}}})");
    StepFrames(2);
    EXPECT_TRUE(IsShown("LineOutcome/Nobody"));
}

// The product's name becomes part of the test's name, so a failure tells which one it was.
INSTANTIATE_TEST_SUITE_P(Products, LineScreenTest, testing::Values("velmora", "kestrow"),
                         [](const auto& info) { return info.param; });

struct LineEmojiTest : LineTest {
    LineEmojiTest() : LineTest("kestrow") {}
};

TEST_F(LineEmojiTest, AnEmojiShowsOnceWhenTheServerSendsItBack) {
    GoHome();
    OpenLine(7);
    Tap("Emojis/Toggle");
    EXPECT_TRUE(WaitUntil([&] { return IsShown("Texts/EmojiWords") && !IsShown("Emojis/Loading"); }));
    TakePictures("kestrow-emojis");
    PressKey(Key::Escape);
    Step();
    EXPECT_TRUE(IsShown("Emojis/Toggle") && !IsShown("Emojis/Tooltip")) << "the back key closes the list first";
    Tap("Emojis/Toggle");
    TakeRequests();
    Tap("Emojis/Pictures/EmojiButton");
    // The tap only sends the request. The bubble waits for the server's update to bring the emoji
    // back.
    EXPECT_FALSE(IsShown("Plates/Bubble"));
    EXPECT_TRUE(WaitUntil([&] { return IsShown("Plates/Bubble"); }));
    EXPECT_FALSE(IsShown("Emojis/Tooltip"));
    EXPECT_THAT(TakeRequests(), Contains(R"(logged/battle/setemoji {"battle_id":101,"line_no":7,"skin_id":526})"));

    // A second emoji straight after the first sends nothing. The last tap of this test, more than
    // 5 seconds later, works again.
    Tap("Emojis/Toggle");
    StepSeconds(0.3);
    Tap("Emojis/Texts/EmojiButton");
    Settle();
    EXPECT_THAT(TakeRequests(), IsEmpty());
    TakePicture("kestrow-emoji-sent");

    StepSeconds(5);
    // Neither an update of another battle nor one of the fighter without "em" may bring the old
    // bubble back.
    Fill(R"({"battle_log": {"103": {"r1": 1}}})");
    Fill(fmt::format(R"({{"battle_log": {{"101": {{"fighters": {{"7": [{{"id": {}, "sc": 0}}]}}}}}}}})",
                     Data().Player.Id.Value));
    StepFrames(3);
    EXPECT_FALSE(IsShown("Plates/Bubble"));
    // An id that is no emoji is reported as a problem and shows no bubble. It is read here because
    // TearDown accepts only problems about avatars.
    Fill(fmt::format(R"({{"battle_log": {{"101": {{"fighters": {{"7": [{{"id": {}, "em": 99999}}]}}}}}}}})",
                     Data().Player.Id.Value));
    StepFrames(3);
    EXPECT_THAT(Problems(), Contains(HasSubstr("Tried to load non-emoji skin")));
    EXPECT_FALSE(IsShown("Plates/Bubble"));
    Tap("Emojis/Texts/EmojiButton");
    EXPECT_TRUE(WaitUntil([&] { return IsShown("Plates/Bubble/EmojiWords"); }));
}

}  // namespace

}  // namespace Velmora
