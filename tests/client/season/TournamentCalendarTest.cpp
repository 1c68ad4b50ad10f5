#include "client/shell/DateText.h"
#include "framework/core/time/TimeUtils.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "tests/client/battle/TournamentFixture.h"

#include <fmt/format.h>

namespace Velmora {
namespace {

using namespace testing;

struct TournamentCalendarTest : TournamentFixture {
    using TournamentFixture::TournamentFixture;

    void OpenCalendar() {
        TapWhenShown("CalendarIcon/Open");
        ASSERT_TRUE(StepUntilShown("Calendar/ScheduledBattle"));
        Settle();
        StepSeconds(0.5);
    }

    // The results are asked for whenever the home screen comes back.
    void GiveResults(std::string_view gifts) {
        OpenCalendar();
        Fill(fmt::format(R"({{"gifts": {{{}}}}})", gifts));
        Tap("Calendar/Back");
    }
    static std::string Result(int id, std::string_view fields) {
        return fmt::format(R"("{0}": {{"ts": {0}, "expts": 4000000000, "type": 2, "cnt": 50, {1}}})", id, fields);
    }
    void Claim(const std::string& screen) {
        TapWhenShown(screen + "/Claim");
        ASSERT_TRUE(StepUntil([&] { return !IsShown(screen); }));
    }
};

struct ProductTournamentCalendarTest : TournamentCalendarTest, WithParamInterface<const char*> {
    ProductTournamentCalendarTest() : TournamentCalendarTest(GetParam()) {}
};
INSTANTIATE_TEST_SUITE_P(Products, ProductTournamentCalendarTest, Values("velmora", "kestrow"));

TEST_P(ProductTournamentCalendarTest, FollowsTheStagesAndLeadsToPrizesAndOtherBattles) {
    GoHome();
    OpenCalendar();
    EXPECT_THAT(TakeTasks(), Contains("logged/tournament/getlist"));
    const std::string today = DayText(*Data().TournamentBattles.GetStartDateByStage(1));
    EXPECT_EQ(TextOf("Calendar/Dates") + ", " + TextOf("Stage3/Date"), today + ", " + today) << "it ends today";
    EXPECT_TRUE(IsShown("Stage3/Lock"));
    TakePictures(_product + "-calendar-start");
    Tap("Calendar/Stage2");
    EXPECT_TRUE(StepUntil([&] { return IsShown("Alert") && TextOf("Alert") == "This round has not started yet."; }));
    EXPECT_EQ(TextOf("Calendar/StageTitle"), "First round");

    Control("endstage");
    Control("endstage");
    ASSERT_TRUE(StepUntil([&] { return !IsShown("Stage3/Lock"); }));
    StepSeconds(5);
    Tap("Calendar/Stage2");
    Step();
    EXPECT_TRUE(IsShown("Calendar/FirstWon") || IsShown("Calendar/SecondWon"));
    TakePictures(_product + "-calendar");
    Tap("Calendar/Stage3");
    Step();
    EXPECT_TRUE(IsShown("Calendar/Final") && IsShown("Calendar/For3rd"));
    TakePictures(_product + "-calendar-finals");

    Tap("Calendar/Rewards");
    ASSERT_TRUE(StepUntilShown("TournamentRewards/Place1/Gem"));
    EXPECT_EQ(TextOf("TournamentRewards/Lost/Energy"), "+25");
    TakePictures(_product + "-tournament-prizes");
    Tap("TournamentRewards/Close");
    ASSERT_TRUE(StepUntil([&] { return !IsShown("TournamentRewards"); }));

    // A battle that the client does not hold yet.
    for (const auto& row : Find("Calendar/Rows")->Children())
        if (!row->Find("OwnBattle")->IsActive()) {
            Tap(*row);
            break;
        }
    ASSERT_TRUE(StepUntil([&] { return IsShown("TournamentPreview/Card") && !IsShown("TournamentPreview/Cover"); }));
    EXPECT_FALSE(IsShown("TournamentPreview/ChampionAndTank"));
    TakePictures(_product + "-tournament-watched");
    TakeRequests();
    Tap("TournamentPreview/Back");
    Settle();
    EXPECT_THAT(TakeTasks(), Contains("logged/battle/delobserver"));
}

TEST_F(TournamentCalendarTest, ShowsADrawAsTheSecondsWinAndNoDatesWithoutATournament) {
    GoHome();
    OpenCalendar();
    Fill(
        R"({"tournaments": [], "tournament_list": [{"b": 0, "s": 1, "g1": 20, "g2": 999, "r1": 3, "r2": 3, "ts": 5, "endTs": 9},
                                                    {"b": 7, "s": 1, "g1": 30, "g2": 40, "ts": 4000000000, "endTs": 4000000009}]})");
    EXPECT_EQ(TextOf("Calendar/Dates"), "");
    EXPECT_EQ(TextOf("Stage3/Date"), DayText(TimeUtils::TimestampToDateTime(5) + std::chrono::days(4)));
    EXPECT_TRUE(IsShown("Calendar/SecondWon"));
    EXPECT_EQ(TextOf("Calendar/Guild2/Name"), "");
    EXPECT_EQ(TextOf("Calendar/Start/Time"), TimeUtils::TimeOfDay(4000000000));
    TakePictures("calendar-odd");
    Tap("Calendar/ScheduledBattle");
    StepFrames(3);
    EXPECT_FALSE(IsShown("TournamentPreview"));
}

TEST_F(TournamentCalendarTest, ATapOnABattleThatIsGoneSaysSo) {
    GoHome();
    OpenCalendar();
    Fill(R"({"tournament_list": [{"b": 777, "s": 1, "g1": 20, "g2": 30, "r1": 3, "r2": 3, "ts": 5, "endTs": 9}]})");
    Tap("Calendar/ScheduledBattle");
    ASSERT_TRUE(StepUntilShown("AlertText"));
    EXPECT_EQ(TextOf("AlertText"), "Nobody remembers this battle any more.");
    EXPECT_TRUE(StepUntil([this] { return !IsShown("TournamentPreview"); }));
}

TEST_P(ProductTournamentCalendarTest, ResultsComeLowestStageFirstAndThenThePlace) {
    GoHome();
    Answer("logged/player/collectgift");
    GiveResults(Result(91, R"("layout": 14, "guild_id": 10, "tournament_stage": 1, "win": 1)") + "," +
                Result(92, R"("layout": 14, "guild_id": 140, "tournament_stage": 2, "win": 0)") + "," +
                Result(93, R"("layout": 15, "guild_id": 10, "place_no": 7)") + "," +
                Result(94, R"("layout": 15, "guild_id": 10, "place_no": 2, "trophy_id": 5, "type2": 11, "cnt2": 9)"));
    ASSERT_TRUE(StepUntilShown("TournamentPromotion"));
    EXPECT_EQ(TextOf("TournamentPromotion/From") + TextOf("TournamentPromotion/To"), "First roundSecond round");
    TakePictures(_product + "-tournament-promotion");
    Claim("TournamentPromotion");

    ASSERT_TRUE(StepUntilShown("TournamentDefeat/Banner"));  // its guild had to be asked for
    EXPECT_EQ(TextOf("TournamentDefeat/Stage"), "Second round");
    EXPECT_NE(TextOf("TournamentDefeat/GuildName"), "");
    TakePictures(_product + "-tournament-defeat");
    Claim("TournamentDefeat");

    ASSERT_TRUE(StepUntilShown("TournamentFinished/RightTrophy"));
    Fill(R"({"guilds": {"10": {"n": "Renamed"}}})");
    EXPECT_EQ(TextOf("TournamentFinished/GuildName"), "Renamed");
    EXPECT_TRUE(StepUntilShown("TournamentFinished/RightTrophy"));
    TakePictures(_product + "-tournament-place");
    Answer("logged/player/collectgift", R"({"ysmg": "This gift is gone."})");
    Tap("TournamentFinished/Claim");
    ASSERT_TRUE(
        StepUntil([&] { return IsShown("TournamentFinished") && TextOf("TournamentFinished/Place") == "Place 7"; }));
    EXPECT_EQ(Find("TournamentFinished/Place")->Get<MultiSwitch>()->State(), 4);
    EXPECT_FALSE(IsShown("TournamentFinished/Trophies"));
    TakePictures(_product + "-tournament-place-7");
    Claim("TournamentFinished");
}

TEST_F(TournamentCalendarTest, StagesThatEndedWhileTheClientWasOffAreShownInTurnAndPaid) {
    GoHome();
    Settle();
    StartAgain();
    Control("endstage");
    Control("endstage");
    const auto isShown = [this](const std::string& stage) {
        return IsShown("Panels/Verdict") && TextOf("Panels/Verdict") == stage;
    };
    for (const auto& [stage, afterDefeat] : {std::pair("First round", ""), {"Second round", "Placement round"}}) {
        ASSERT_TRUE(StepUntil([&] { return isShown(stage) || isShown(afterDefeat); })) << stage;
        const std::int64_t energy = Data().Player.Energy.Value;
        TapWhenShown("Window/Claim");
        Settle();
        EXPECT_GE(Data().Player.Energy.Value, energy + 25);
    }
}

}  // namespace
}  // namespace Velmora
