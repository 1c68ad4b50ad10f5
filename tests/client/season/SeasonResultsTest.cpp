#include "client/shell/panels/HomePopup.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Template.h"
#include "tests/support/client/ShellTest.h"

#include <fmt/ranges.h>

namespace Velmora {
namespace {

using namespace testing;

struct SeasonResultsTest : ShellTest, WithParamInterface<const char*> {
    SeasonResultsTest() : ShellTest(GetParam()) {}

    const std::string _embers = _product == "kestrow" ? "Heatwave" : "Season of Embers",
                      _frost = _product == "kestrow" ? "Black Ice" : "Season of Frost";

    void AddGifts(const std::map<int, std::string>& fieldsOfEach) {  // at once, or a screen opens for the first alone
        const std::int64_t now = GameServices::GetCurrentTimestamp();
        std::vector<std::string> gifts;
        for (const auto& [id, fields] : fieldsOfEach)
            gifts.push_back(fmt::format(R"("{}": {{"ts": {}, "expts": {}, {}}})", id, now + id, now + 9999, fields));
        Fill(fmt::format(R"({{"gifts": {{{}}}}})", fmt::join(gifts, ", ")));
    }
    void Take(const std::string& screen, const char* button) {
        TapWhenShown(screen + "/" + button);
        ASSERT_TRUE(StepUntil([&] { return !IsShown(screen); })) << screen;
        Settle();
        StepFrames(3);
        if (IsShown("LevelUp")) Take("LevelUp", "Collect");  // the reward for the guild's place may bring one
    }
};
INSTANTIATE_TEST_SUITE_P(Products, SeasonResultsTest, Values("velmora", "kestrow"));

TEST_P(SeasonResultsTest, EachResultOfASeasonComesOnceAlsoAfterARestart) {
    GoHome();
    for (int rolls = 0; rolls < 10; ++rolls) {  // far enough for a tier
        Gameplay().BattleActions.BattleRollDices(
            {.BattleId = 103, .Line = 9, .Multiplier = 5, .ForEnergyOffer = true, .ForcedMove = RollSlotType::Attack});
        Settle();
    }
    const std::int64_t energy = Data().Player.Energy.Value;
    Control("endseason");
    ASSERT_TRUE(StepUntilShown("SeasonGuildTrophyAndRewards"));
    EXPECT_EQ(TextOf("SeasonGuildTrophyAndRewards/SeasonName"), _embers);
    Take("SeasonGuildTrophyAndRewards", "Claim");
    EXPECT_GT(Data().Player.Energy.Value, energy);

    ASSERT_TRUE(StepUntilShown("SeasonIndividualTrophyAndRewards"));
    StartAgain();
    ASSERT_TRUE(StepUntilShown("SeasonIndividualTrophyAndRewards"));
    Answer("logged/player/collectgift", R"({"ysmg": "Not now."})");
    Take("SeasonIndividualTrophyAndRewards", "Claim");
    Answer("logged/player/collectgift", "");
    Take("SeasonRewardsPopup", "Claim");

    ASSERT_TRUE(StepUntilShown("SeasonStartInfo"));
    EXPECT_EQ(TextOf("SeasonStartInfo/SeasonName"), _frost);
    TakePictures(_product + "-season-start");
    Take("SeasonStartInfo", "Start");
    TakeGreetings();
    EXPECT_EQ(LocalData().SeasonInfoShown.Get(), 2);
    EXPECT_EQ(TextOf("SeasonBanner/SeasonNumber"), "Season 2");
    EXPECT_TRUE(IsShown("SeasonBanner/TierWaits"));  // the first needs no points
    EXPECT_FALSE(IsShown("SeasonGuildTrophyAndRewards") || IsShown("SeasonIndividualTrophyAndRewards"));
}

TEST_P(SeasonResultsTest, TheMixOfGiftsDecidesWhatTheQueueShows) {
    GoHome();
    Answer("logged/player/collectgift");
    constexpr std::string_view Gains = R"("type": 2, "cnt": 150, "type2": 11, "cnt2": 300, "type3": 1, "cnt3": 600)";
    Fill(R"({"guilds": {"10": {"members": {"103": {"deputy": true}}},
                        "20": {"members": {"202": {"deputy": false}}}}})");  // three leaders, and one alone
    const std::string guild = "SeasonGuildTrophyAndRewards", player = "SeasonIndividualTrophyAndRewards";
    const struct {
        std::string Screen, Picture, Rewards, Trophy, Place, Season;
    } cases[] = {
        {guild, "result", R"("layout": 7, "season_no": 1, "guild_id": 10)", R"("layout": 9, "rank": 2)", "2", _embers},
        {guild, "result-no-trophy", R"("layout": 7, "rank": 12, "season_no": 2, "guild_id": 20)", "", "12", _frost},
        {guild, "result-trophy-alone", "", R"("layout": 9, "rank": 3, "season_no": 2, "guild_id": 10)", "3", _frost},
        {guild, "result-empty", R"("layout": 7)", R"("layout": 9)", "1", ""},
        {player, "result-player", R"("layout": 8, "rank": 1, "season_no": 1)", R"("layout": 10, "rank": 5)", "1",
         _embers},
        {player, "result-player-no-trophy", R"("layout": 8, "rank": 9, "season_no": 2)", "", "9", _frost},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.Picture);
        std::map<int, std::string> gifts;
        if (!c.Trophy.empty()) gifts[91] = c.Trophy;
        if (!c.Rewards.empty()) gifts[92] = fmt::format("{}, {}", c.Rewards, Gains);
        AddGifts(gifts);
        std::vector<std::string> claims;
        for (const auto& [id, fields] : gifts)
            claims.push_back(fmt::format(R"(logged/player/collectgift {{"gift_id":{}}})", id));
        ASSERT_TRUE(StepUntilShown(c.Screen));
        EXPECT_EQ(TextOf(c.Screen + "/Place"), c.Place);
        EXPECT_EQ(TextOf(c.Screen + "/SeasonName"), c.Season);
        EXPECT_EQ(IsShown(c.Screen + "/Trophy"), !c.Trophy.empty());
        EXPECT_EQ(IsShown(c.Screen + "/ItemSlot"), !c.Rewards.empty());
        TakePictures(_product + "-" + c.Picture);
        PanelsManager::GetShowedPanel(c.Screen == guild ? PanelType::SeasonGuildTrophyAndRewards
                                                        : PanelType::SeasonIndividualTrophyAndRewards)
            ->Close();
        Settle();
        TakeRequests();
        Take(c.Screen, "Claim");
        auto requests = TakeRequests();
        std::erase_if(requests, [](const std::string& request) { return request.find("collectgift") == request.npos; });
        EXPECT_EQ(requests, claims);
    }

    Fill(fmt::format(R"({{"gifts": {{"93": {0}, "94": {0}, "95": {0}}}}})",
                     R"({"layout": 11, "expts": 9000000000, "type": 2, "cnt": 10})"));
    ASSERT_TRUE(StepUntilShown("SeasonRewardsPopup"));
    EXPECT_EQ(TextOf("SeasonRewardsPopup/Energy"), "+30");
    TakePictures(_product + "-result-battles");
}

TEST_P(SeasonResultsTest, ASingleRewardOrTrophyHasAScreenOfItsOwn) {
    GoHome();
    Answer("logged/player/collectgift");
    Find("Main/Popups")->SetActive(false);
    for (const auto& [screen, layout] : {std::pair<std::string, int>("SeasonGuildReward", 7),
                                         {"SeasonIndividualReward", 8},
                                         {"SeasonGuildTrophy", 9},
                                         {"SeasonIndividualTrophy", 10}}) {
        const auto source =
            Template::Parse(screen, fmt::format(R"({{"SeasonResultOpener": {{"_screen": "{}"}}}})", screen));
        const auto opener = Instantiate(source, *Find("Panels/Main"))->Get<HomePopupOpener>();
        bool isClosed = false;
        _verdicts.clear();
        opener->OpenPopup(Verdict(), {});
        AddGifts({{91, fmt::format(R"("layout": {}, "rank": 3, "season_no": 2, "guild_id": 10, "type": 2, "cnt": 5)",
                                   layout)}});
        opener->OpenPopup(Verdict(), Late([&] { isClosed = true; }));
        EXPECT_THAT(_verdicts, ElementsAre(false, true)) << screen;
        ASSERT_TRUE(StepUntilShown(screen));
        TakePictures(fmt::format("{}-result-{}", _product, layout));
        Take(screen, "Claim");
        EXPECT_TRUE(isClosed && !Data().Gifts.Get(91)) << screen;
    }
}

}  // namespace
}  // namespace Velmora
