#include "client/battle/preview/BattlePreviewPanelBase.h"
#include "client/battle/roll/PlayButton.h"
#include "engine/canvas/Image.h"
#include "tests/client/battle/TournamentFixture.h"

#include <fmt/format.h>

namespace Velmora {
namespace {

using namespace testing;

struct TournamentTest : TournamentFixture {
    using TournamentFixture::TournamentFixture;

    void OpenLine(int line) {
        PanelsManager::Show(PanelType::TournamentBattle, BattlePanel::Config{.BattleId = OwnBattle(), .Line = line});
        ASSERT_TRUE(StepUntilShown("TournamentBattle/RollArea"));
    }
    void Leave() {
        Tap("TournamentBattle/Back");
        ASSERT_TRUE(StepUntil([&] { return !IsShown("TournamentBattle"); }));
    }
    auto GroundsFetched() {
        return std::ranges::count_if(_server.AssetRequests(),
                                     [](const auto& name) { return name.find("tournament_ground") != name.npos; });
    }
};

struct ProductTournamentTest : TournamentTest, WithParamInterface<const char*> {
    ProductTournamentTest() : TournamentTest(GetParam()) {}
};
INSTANTIATE_TEST_SUITE_P(Products, ProductTournamentTest, Values("velmora", "kestrow"));

TEST_P(ProductTournamentTest, TheIconLeadsOverThePreviewToALineThatPlays) {
    GoHome();
    ASSERT_TRUE(StepUntilShown("Battles/TournamentSlot/Rays"));
    EXPECT_EQ(Find("Main/Battles")->Children().front()->Name, "TournamentSlot");
    EXPECT_EQ(TextOf("TournamentSlot/Day"), "First round");
    EXPECT_EQ(TextOf("TournamentSlot/TournamentName"), "Champions' Cup");
    EXPECT_EQ(TextOf("TournamentIcon/Stage"), "Round 1");
    TakePictures(_product + "-tournament-home");
    ScrollTo("FutureTournament");
    EXPECT_TRUE(IsShown("FutureTournament/Announcement"));
    TakePictures(_product + "-tournament-future");

    ScrollTo("TournamentIcon");
    TakeRequests();
    TakeStates();
    const std::vector<RoadStep> steps = TournamentLine();
    ASSERT_TRUE(Play({steps[0]}));
    EXPECT_EQ(TextOf("TournamentPreview/Counter"), "First round");
    EXPECT_EQ(TextOf("TournamentPreview/TournamentName"), "Champions' Cup");
    EXPECT_TRUE(IsShown("TournamentPreview/ChampionAndTank"));
    for (int round = 0; round < 4; ++round) {  // the portraits are made one after the other
        StepFrames(15);
        Settle();
    }
    TakePictures(_product + "-tournament-preview");
    EXPECT_THAT(TakeRequests(), Contains(AllOf(HasSubstr("battle/getbattle "), HasSubstr(R"("add_observer":1)"))));

    ASSERT_TRUE(Play({steps[1]}));
    EXPECT_FALSE(IsShown("TournamentBattle/GroundCover/Veil"));
    EXPECT_EQ(TextOf("TournamentBattle/Sign"), "X");
    EXPECT_EQ(TextOf("TournamentBattle/TournamentName"), "Champions' Cup");
    if (_product == "kestrow") EXPECT_EQ(TextOf("TournamentName/Ground"), "The Stadium");
    TakePictures(_product + "-tournament");
    ASSERT_TRUE(Play({steps.begin() + 2, steps.end()}));
    EXPECT_THAT(TakeTasks(), AllOf(Contains("logged/tournament/move"), Not(Contains("logged/battle/move"))));
}

struct KestrowTournamentTest : TournamentTest {
    KestrowTournamentTest() : TournamentTest("kestrow") {}
};

TEST_F(KestrowTournamentTest, AnEmojiShowsOnItsLinesToo) {
    GoHome();
    OpenLine(9);
    Settle();
    Tap("Emojis/Toggle");
    ASSERT_TRUE(WaitUntil([this] { return IsShown("Texts/EmojiWords") && !IsShown("Emojis/Loading"); }));
    Tap("Emojis/Pictures/EmojiButton");
    EXPECT_TRUE(WaitUntil([this] { return IsShown("Plates/Bubble"); }));
}

TEST_F(TournamentTest, AGroundIsFetchedOnceAndHeroesFightUnderTheCoverWithoutOne) {
    GoHome();
    for (const int line : {9, 8, 6, 0}) {
        OpenLine(line);
        ASSERT_TRUE(StepUntil([&] { return !IsShown("TournamentBattle/GroundCover/Veil"); }));
        EXPECT_EQ(GroundsFetched(), line > 7 ? 1 : line > 4 ? 2 : 3);
        StepSeconds(0.5);
        EXPECT_NE(Find("TournamentBattle/Ally0")->WorldPosition().X,
                  Find("TournamentBattle/Enemy0")->WorldPosition().X);
        if (line < 8) TakePicture(fmt::format("tournament-line-{}", line));
        Leave();
    }

    Fill(R"({"static_tournaments": [{"id": 1, "i": 0}]})");
    OpenLine(9);
    EXPECT_TRUE(StepUntilShown("TournamentBattle/Enemy0"));
    EXPECT_TRUE(IsShown("TournamentBattle/GroundCover/Veil"));
    EXPECT_THAT(Problems(), Contains(HasSubstr("TournamentLocationLoader will not load bundle with id: 0")));

    Control("silence on");  // the roll stays open until the connection drops
    StepSeconds(0.5);
    Tap("RollArea/Roll");
    StepFrames(2);
    EXPECT_FALSE(Find("RollArea/Roll")->Get<PlayButton>()->IsFree());
    Control("silence off");
    Control("drop");
    EXPECT_TRUE(
        StepUntil([&] { return IsShown("RollArea/Roll") && Find("RollArea/Roll")->Get<PlayButton>()->IsFree(); }));
    Settle();
    Problems();
}

TEST_F(TournamentTest, HeroesThatCameWhileTheGroundLoadedArePlayedAfterwards) {
    GoHome();
    std::vector<bool> wasCovered;
    Listen<BattleHeroesUpdatedEventData>([&] { wasCovered.push_back(IsShown("TournamentBattle/GroundCover/Veil")); });
    Control("assets off");
    OpenLine(9);
    ASSERT_TRUE(StepUntil([&] { return !wasCovered.empty(); }));
    Control("assets on");
    ASSERT_TRUE(StepUntilShown("TournamentBattle/Backdrop", 30));
    StepFrames(2);
    EXPECT_TRUE(wasCovered.front());
    EXPECT_FALSE(wasCovered.back());
    Problems();  // of the downloads that were cut off
}

TEST_F(TournamentTest, AnEndedBattleIsGreyAndTheIconsOutlastTheTournament) {
    GoHome();
    const auto ground = [&](const std::string& list) { return Find(list + "/TournamentSlot/Cloth")->Get<Image>(); };
    ASSERT_TRUE(StepUntilShown("Battles/TournamentSlot/Cloth"));
    const std::int64_t battle = OwnBattle(), now = GameServices::GetCurrentTimestamp();
    Fill(fmt::format(R"({{"tournaments": [{{"id": 1, "startts": 1, "endts": {}, "endtsprev": {}}}],
                         "tournament_list": [{{"b": {}, "s": 3, "t": "t"}}]}})",
                     now + 2, now + 600, battle));
    EXPECT_FALSE(IsShown("FutureTournament"));
    EXPECT_EQ(TextOf("TournamentIcon/Stage"), "For 3rd");
    EXPECT_FALSE(IsShown("CalendarIcon/Finished"));
    StepSeconds(3.1);
    EXPECT_TRUE(IsShown("CalendarIcon/Finished") && IsShown("TournamentIcon/Finished"));

    Fill(fmt::format(R"({{"battle_log": {{"{}": {{"livets": {}}}}}}})", battle, now - 4000));
    Fill(fmt::format(R"({{"tournaments": [{{"id": 1, "startts": 1, "endts": 2, "endtsprev": {}}}]}})", now + 600));
    ASSERT_TRUE(StepUntilShown("FinishedBattles/TournamentSlot/Cloth"));
    EXPECT_EQ(TextOf("FinishedBattles/TournamentSlot/Day"), "Match for third place");
    EXPECT_TRUE(ground("FinishedBattles")->GetMaterial());
    EXPECT_FLOAT_EQ(ground("FinishedBattles")->GetColor().A, 20 / 255.0f);
    EXPECT_TRUE(IsShown("CalendarIcon/Open"));
    EXPECT_FALSE(IsShown("TournamentIcon/Open"));
    ScrollTo("FinishedBattles/TournamentSlot");
    TakePictures("tournament-ended");

    // The battle's result takes its place.
    const auto fought = Data().BattleLog.GetBattle(battle);
    Fill(fmt::format(
        R"({{"gifts": {{"90": {{"layout": 16, "ts": 1, "expts": {}, "g1": {}, "g2": {}, "r1": 1, "r2": 0}}}}}})",
        now + 600, fought->Guild1Id.Value, fought->Guild2Id.Value));
    EXPECT_FALSE(IsShown("FinishedBattles/TournamentSlot"));
}

TEST_F(TournamentTest, ABattleThatIsGoneAfterANightClosesItsScreensQuietly) {
    GoHome();
    PanelsManager::Show(PanelType::TournamentBattlePreview,
                        BattlePreviewPanelBase::Config{.BattleId = OwnBattle(), .AddObserver = true});
    ASSERT_TRUE(StepUntilShown("TournamentPreview/Header"));
    OpenLine(9);
    _clock->Advance(36 * 3600);
    _server.CatchUp();  // it needs seconds for so long a time, and answers nobody meanwhile
    EXPECT_TRUE(StepUntil([this] { return !IsShown("TournamentBattle") && !IsShown("TournamentPreview"); }));
    EXPECT_FALSE(IsShown("AlertText"));
}

struct TournamentPreloadTest : ShellTest, WithParamInterface<bool> {
    TournamentPreloadTest() : ShellTest("velmora", GetParam() ? Server::WithEvents() : Server::LoadWorldSettings()) {}
};
INSTANTIATE_TEST_SUITE_P(Events, TournamentPreloadTest, Bool());

TEST_P(TournamentPreloadTest, TheLineScreenIsMadeBehindTheLoadingScreenOnlyForSuchABattle) {
    GoHome();
    EXPECT_EQ(static_cast<bool>(Find("Panels")->Find("TournamentBattle")), GetParam());
    EXPECT_THAT(TakeTasks(), Not(Contains("logged/battle/getbattle")));
}

}  // namespace
}  // namespace Velmora
