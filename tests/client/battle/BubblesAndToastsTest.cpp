#include "client/battle/messages/GuildMasterHomeMessageConfig.h"
#include "client/battle/messages/HomeMessages.h"
#include "client/battle/toasts/LocalNotificationSlot.h"
#include "tests/client/battle/LineTest.h"
#include "tests/support/client/FindTagged.h"

#include <fmt/format.h>

namespace Velmora {
namespace {

using namespace testing;

class HomeNewsTest : public LineTest {
protected:
    using LineTest::LineTest;

    HomeMessages& Bubbles() { return *GameServices::GetService<HomeMessages>(); }
    void LetThemSpeak() { Find("Main/Bubbles")->Find("Speakers")->SetActive(true); }
    std::string Speech() { return IsShown("Bubbles/Speech") ? TextOf("Bubbles/Speech") : ""; }
    static std::int64_t Now() { return GameServices::GetCurrentTimestamp(); }
    void RunShortOfEnergy() {  // the server then offers some
        GameServices::Game()->ServerActions.ExecuteServerCommand("energy 5", {});
        Settle();
        _clock->Advance(1);
        _server.CatchUp();
        EXPECT_TRUE(StepUntil([this] { return Data().Player.EnergySkirmishCanBeClaimed.Value > 0; }));
        StepFrames(2);
    }
    std::int64_t GuildId() { return Data().Player.GuildId.Value; }

    static auto Saying(std::string text, int priority = 0) {
        const auto config = std::make_shared<GuildMasterHomeMessageConfig>();
        config->Msg = std::move(text);
        config->Priority = priority;
        config->ShowGuildMaster = true;
        return config;
    }

    void Pin(std::string_view text) {
        Fill(fmt::format(R"({{"chat_pinned": {{"_{0}000000000": {{"p": 101, "msg": "{1}", "t": 2, "pin": {0}}}}},
                             "guilds": {{"{2}": {{"pin_exp": {3}}}}}}})",
                         Now(), text, GuildId(), text.empty() ? 0 : Now() + 600));
    }

    static std::string Gift(int id, std::int64_t time, int sender, int type, int amount) {
        return fmt::format(R"("{}": {{"ts": {}, "expts": {}, "layout": 1, "sender": {}, "type": {}, "cnt": {}}})", id,
                           time, time + 3600, sender, type, amount);
    }

    std::string Toast() { return IsShown("Toasts/Words") ? TextOf("Toasts/Words") : ""; }

    void LevelUpTo(int level) {
        Fill(fmt::format(R"({{"player": {{"lvl": {}}}, "move": {{"type": 4}}}})", level));
        PanelsManager::Show(PanelType::LevelUp);
        ASSERT_TRUE(StepUntilShown("Panels/LevelUp"));
        TapWhenShown("LevelUp/Collect");
        StepSeconds(1);
    }
};

class HomeNewsStoryTest : public HomeNewsTest, public WithParamInterface<std::string> {
protected:
    HomeNewsStoryTest() : HomeNewsTest(GetParam()) {}
    void Picture(const std::string& name) { TakePictures(_product + "-" + name); }
};
INSTANTIATE_TEST_SUITE_P(, HomeNewsStoryTest, Values("velmora", "kestrow"), [](const auto& run) { return run.param; });

TEST_P(HomeNewsStoryTest, TheGuildMasterBringsEnergyLettersAndThePinnedMessage) {
    GoHome();
    RunShortOfEnergy();
    LetThemSpeak();
    EXPECT_TRUE(IsShown("BottomMenu/Home/Dot"));
    ASSERT_EQ(Bubbles().ShownKey(), "skirmish_energy");
    Picture("bubble");
    Tap("Bubbles/ClaimGift");
    Settle();
    StepSeconds(0.7);
    EXPECT_EQ(Data().Player.Energy.Value, 5 + 30);
    EXPECT_THAT(TakeTasks(), Contains("logged/battle/claimskirmishenergy").Times(1));
    EXPECT_FALSE(IsShown("BottomMenu/Home/Dot"));

    Picture("bubble-letter");
    EXPECT_EQ(Data().UnreadMessagesCount.Value, 1);
    Tap("Bubbles/ReadLetter");
    ASSERT_TRUE(StepUntil([] { return bool(PanelsManager::GetShowedPanel(PanelType::PlayerMessagePopup)); }));
    Settle();
    PanelsManager::GetShowedPanel(PanelType::PlayerMessagePopup)->Close();
    StepSeconds(0.7);
    EXPECT_EQ(Bubbles().ShownKey(), "");

    Pin("Roll!");
    EXPECT_EQ(Speech(), "Roll!");
    Pin("Keep some energy for the last line of each battle, @Marisol and all of you. That is where we win, and where "
        "we have lost twice this week. Gifts go to those who have none left. Thank you!");
    EXPECT_THAT(Speech(), StartsWith("Keep"));
    Picture("bubble-pinned");
    EXPECT_GE(Find("Battles/Fight")->WorldBounds().Min.Y, Find("Bubbles/Cloud")->WorldBounds().Max.Y);
    EXPECT_TRUE(IsShown("Cloud/GoesOn"));
    const Vector2 text = Find("Bubbles/SpeechView")->WorldPosition();
    Drag(text, text + Vector2{0, 300});
    StepSeconds(1);
    EXPECT_FALSE(IsShown("Cloud/GoesOn"));
    EXPECT_NEAR(Find("Bubbles/Speech")->WorldBounds().Min.Y, Find("Bubbles/SpeechView")->WorldBounds().Min.Y, 1);
    Pin("Roll!");
    EXPECT_EQ(Speech(), "Roll!");
    Pin("");
    EXPECT_EQ(Speech(), "");

    const auto gift = Saying("Take these keys, and a bath.");
    gift->ShowClaimButton = gift->ShowSmell = gift->ShowBackpack = gift->ShowTapToContinue = true;
    gift->RewardType = HomeMessageReward::Skin;
    gift->SkinId = 153;
    gift->RewardAmount = 2;
    Bubbles().AddOrUpdate(HomeMessages::TutorialKey, gift);
    Picture("bubble-gift");
    EXPECT_THAT(FindTagged("message_claim_button"), SizeIs(1));
    EXPECT_GT(Bubbles().SenderTarget().X, 0);
    GameServices::Rise(TutorialStoppedEventData());
    StepFrames(2);
    EXPECT_EQ(Bubbles().SenderTarget(), Vector2{});
}

TEST_F(HomeNewsTest, BossEventAndTournamentHaveOffersOfTheirOwn) {
    GoHome();
    Fill(fmt::format(R"({{"player": {{"en_skir": 0, "en_be": 1, "en_tour": 1}}, "battle_log": {{
        "11": {{"typ": "event", "livets": {0}, "endts": {1}}},
        "12": {{"typ": "tournament", "guild1": 20, "guild2": {2}, "livets": {0}, "linescnt": 10, "linesec": 60}}}}}})",
                     Now() - 100, Now() + 900, GuildId()));
    LetThemSpeak();
    for (const auto& [task, id] :
         {std::pair("logged/bossevent/claimenergy", 11), std::pair("logged/tournament/claimskirmishenergy", 12)}) {
        Answer(task);
        StepSeconds(0.7);
        Tap("Bubbles/ClaimGift");
        Settle();
        EXPECT_THAT(TakeRequests(), Contains(fmt::format(R"({} {{"battle_id":{}}})", task, id)));
    }
}

TEST_F(HomeNewsTest, AnOfferOfEnergyEndsWithTheMembership) {
    GoHome();
    Fill(R"({"unread_messages": 0, "player": {"en_skir": 1}})");
    LetThemSpeak();
    ASSERT_EQ(Bubbles().ShownKey(), "skirmish_energy");
    Fill(R"({"player": {"guild": 900}})");
    EXPECT_EQ(Bubbles().ShownKey(), "");
}

TEST_P(HomeNewsStoryTest, NobodySpeaksToAMasterWhoIsAlone) {
    GoHome();
    Fill(fmt::format(R"({{"guilds": {{"900": {{"n": "Hermits", "members": {{"{}": {{"gm": true}}}}}}}},
                          "player": {{"guild": 900}}}})",
                     Data().Player.Id.Value));
    LetThemSpeak();
    ASSERT_EQ(Bubbles().ShownKey(), "unread_message");
    EXPECT_FALSE(IsShown("UnreadBubble/Tail"));
    Picture("bubble-letter-alone");
    Bubbles().AddOrUpdate("a", Saying("To myself", 99));
    StepSeconds(0.4);
    EXPECT_TRUE(IsShown("GuildMasterBubble/OwnTail") && !IsShown("GuildMasterBubble/Tail"));
    Picture("bubble-alone");
}

TEST_F(HomeNewsTest, TheMasterJoinsABubbleThatCameBeforeTheGuild) {
    GoHome();
    Fill(R"({"player": {"guild": 900}})");
    Bubbles().AddOrUpdate("a", Saying("Hello"));
    EXPECT_FALSE(IsShown("GuildMasterBubble/Master/Skeleton"));
    Fill(R"({"guilds": {"900": {"members": {"7001": {"gm": true, "skin": [0, 0, 0, 0, 0, 0, 0]}}}}})");
    EXPECT_TRUE(IsShown("GuildMasterBubble/Master/Skeleton"));
}

TEST_F(HomeNewsTest, BubblesWaitTheirTurnUnlessTheyPushIn) {
    GoHome();
    enum Act { Offer, Remove, Close };
    const struct {
        Act What;
        std::string Key, Text;
        int Priority;
        std::string Seen;
    } steps[] = {{Offer, "a", "A", 5, "A"},   {Offer, "a", "A2", 5, "A2"}, {Offer, "b", "B", 1, "A2"},
                 {Offer, "c", "C", 5, "A2"},  {Offer, "d", "D", 1, "A2"},  {Offer, "e", "E", 1, "A2"},
                 {Offer, "b", "B2", 1, "A2"}, {Offer, "d", "D2", 9, "D2"}, {Remove, "e", "", 0, "D2"},
                 {Close, "", "", 0, "B2"},    {Remove, "b", "", 0, "C"},   {Close, "", "", 0, "A2"},
                 {Remove, "x", "", 0, "A2"},  {Close, "", "", 0, ""}};
    for (const auto& step : steps) {
        const auto config = Saying(step.Text, step.Priority);
        config->ShowDialogueButton = config->DisableOnButton = true;
        if (step.What == Offer) Bubbles().AddOrUpdate(step.Key, config);
        if (step.What == Remove) Bubbles().RemoveKey(step.Key);
        if (step.What == Close) Tap("Bubbles/NextDialogue");
        StepSeconds(0.4);
        EXPECT_EQ(Speech(), step.Seen) << "step " << &step - steps;
    }

    // What is shown while the cloud closes stays.
    Bubbles().AddOrUpdate("a", Saying("Old"));
    Find("GuildMasterBubble")->Get<HomeMessage>()->DisableWithAnimation();
    Bubbles().AddOrUpdate("a", Saying("New"));
    StepSeconds(1);
    EXPECT_EQ(Speech(), "New");
    EXPECT_EQ(Find("Bubbles/Cloud")->Placement.Scale, (Vector2{1, 1}));

    // What was closing does not come back after what pushed in.
    Find("GuildMasterBubble")->Get<HomeMessage>()->DisableWithAnimation();
    Bubbles().AddOrUpdate("b", Saying("Urgent", 9));
    StepSeconds(1);
    Bubbles().RemoveKey("b");
    EXPECT_EQ(Speech(), "");
}

TEST_F(HomeNewsTest, TheWelcomeWalksInAndOffersComeAndGoWithTheirBattle) {
    GoHome();
    Answer("logged/battle/getbattlesinfo");
    Fill(R"({"unread_messages": 0, "player": {"en_skir": 1}})");
    Data().BattleLog.Clear();
    const std::int64_t start = Now() + 8;
    Fill(fmt::format(R"({{"battle_log": {{"11": {{"guild1": 20, "guild2": {}, "livets": {}, "linescnt": 1,
                                                "linesec": 6}}}}}})",
                     GuildId(), start));
    LocalData().ShowWelcomeInGuildAnimation = true;
    LetThemSpeak();
    StepSeconds(2.5);
    EXPECT_EQ(Speech(), "");
    EXPECT_FALSE(IsShown("Main/Popups"));
    StepSeconds(0.4);
    EXPECT_THAT(Speech(), StartsWith("Welcome"));
    TakePictures("velmora-bubble-welcome");
    Tap("BottomMenu/HeroTab");
    StepSeconds(0.5);
    Tap("BottomMenu/Home");
    StepSeconds(0.5);
    EXPECT_EQ(Speech(), "");
    EXPECT_TRUE(IsShown("Main/Popups"));

    EXPECT_FALSE(IsShown("BottomMenu/Home/Dot"));
    ASSERT_TRUE(StepUntilShown("Bubbles/ClaimGift"));
    EXPECT_EQ(Now(), start);
    EXPECT_TRUE(IsShown("BottomMenu/Home/Dot"));

    PanelsManager::Show(PanelType::Hero);
    ASSERT_TRUE(StepUntil([&] { return Now() > start + 6; }));
    EXPECT_EQ(Bubbles().ShownKey(), "");
}

TEST_P(HomeNewsStoryTest, NewGiftsAreToldOldestFirst) {
    GoHome();
    EXPECT_EQ(Toast(), "");  // the gift that waited
    const std::int64_t now = Now();
    Fill(fmt::format(R"({{"player": {{"xpsafe": {}}}, "gifts": {{{}, {}, {}, {}, {}, {}}}}})", now + 3700,
                     Gift(50, now - 600, 101, 2, 9), Gift(51, now + 5, 102, 2, 5), Gift(52, now + 4, 101, 9, 0),
                     Gift(53, now + 3, 103, 2, 0), Gift(54, now + 2, 201, 7, 15), Gift(55, now + 1, 201, 8, 1)));
    Fill(R"({"gifts": {"51": {"del": 1}}})");
    StepSeconds(1.5);
    for (const char* words : {"shields", "-15", "protected: <b>1"}) {
        EXPECT_THAT(Toast(), HasSubstr(words));
        if (words[0] == '-') TakePicture(_product + "-toast-struck");
        StepSeconds(4);
    }
    EXPECT_THAT(Toast(), AllOf(HasSubstr(MemberName(102)), HasSubstr("+5")));
    TakePicture(_product + "-toast");
    SetLanguage("de");
    TakePicture(_product + "-toast-de");
    StepSeconds(3);
    EXPECT_EQ(Toast(), "");
}

TEST_F(HomeNewsTest, WhatCameInDuringAnAbsenceIsToldInTenSeconds) {
    GoHome();
    _application->SetPaused(true);
    Step();
    _clock->Advance(3600);
    _server.CatchUp();
    _application->SetPaused(false);
    const auto isTold = [this] {
        return std::ranges::any_of(Find("TopBar")->Parent()->Find("Toasts")->Children(),
                                   [](const auto& toast) { return toast->IsActive(); });
    };
    ASSERT_TRUE(StepUntil(isTold));
    EXPECT_GT(Data().Gifts.GetGifts().size(), 10u);
    EXPECT_GE(Find("GiftToast")->WorldBounds().Min.Y, Find("TopBar")->WorldBounds().Min.Y) << "the way out is below";
    EXPECT_TRUE(StepUntil([&] { return !isTold(); }, 10));
    StepSeconds(2);
    EXPECT_FALSE(isTold());

    PanelsManager::Show(PanelType::GuildChat);
    ASSERT_TRUE(StepUntilShown("GuildChat"));
    StepSeconds(1);
    Fill("{\"gifts\": {" + Gift(900, Now() + 1, 101, 2, 5) + "}}");
    StepSeconds(1);
    EXPECT_FALSE(isTold()) << "the chat lies over the top bar";
    PanelsManager::GetShowedPanel(PanelType::GuildChat)->Close();
    EXPECT_TRUE(StepUntil(isTold, 2));
}

TEST_F(HomeNewsTest, OnlyARiseInTheCurrentBattleIsTold) {
    GoHome();
    Data().BattleLog.Clear();
    const struct {
        int Id;
        const char* Type;
        int Own, Other;
        std::string Winner;
    } steps[] = {{12, "", 1, 1, ""},
                 {12, "", 2, 2, "Ember Wardens"},
                 {13, R"("typ": "tournament", "eid": 1,)", 5, 5, ""},
                 {12, "", 2, 3, "Frostpine Riders"},
                 {13, R"("typ": "tournament", "eid": 1,)", 6, 5, "Ember Wardens"},
                 {11, "", 9, 9, ""},  // began earlier
                 {11, "", 8, 9, ""}};
    const std::int64_t start = Now() - 100;
    for (const auto& step : steps) {
        Fill(fmt::format(R"({{"battle_log": {{"{}": {{{} "guild1": 20, "guild2": {}, "r1": {}, "r2": {}, "livets": {},
                                                    "finline": 4, "linescnt": 10, "linesec": 600}}}}}})",
                         step.Id, step.Type, GuildId(), step.Other, step.Own, start + step.Id));
        StepFrames(2);
        ASSERT_EQ(IsShown("BattleToast"), !step.Winner.empty()) << "step " << &step - steps;
        if (step.Winner.empty()) continue;
        EXPECT_EQ(TextOf("BattleToast/Winner"), step.Winner);
        EXPECT_EQ(TextOf("BattleToast/OwnScore"), std::to_string(step.Own));
        EXPECT_EQ(IsShown("BattleToast/Cup"), step.Type[0] != 0);
        EXPECT_EQ(IsShown("BattleToast/Swords"), step.Type[0] == 0);
        StepSeconds(1.2);
        TakePicture(step.Type[0] ? "toast-tournament" : "toast-battle");
        StepSeconds(3);
    }
}

TEST_F(HomeNewsTest, WhatConcernsAFormerGuildIsNotTold) {
    GoHome();
    Data().BattleLog.Clear();
    const auto tell = [&](int score) {
        Fill(fmt::format(R"({{"battle_log": {{"12": {{"guild1": 20, "guild2": 10, "r1": 1, "r2": {}, "livets": {},
                                                     "finline": 4, "linescnt": 10, "linesec": 600}}}}}})",
                         score, Now() - 100));
        StepFrames(2);
    };
    tell(1);
    PanelsManager::Show(PanelType::GuildChat);  // over the toasts
    ASSERT_TRUE(StepUntilShown("GuildChat"));
    StepSeconds(1);
    tell(2);
    Data().Player.GuildId.Set(20);
    tell(2);  // seen from the other side, that is no rise
    PanelsManager::GetShowedPanel(PanelType::GuildChat)->Close();
    StepSeconds(2);
    EXPECT_FALSE(IsShown("BattleToast"));
}

TEST_P(HomeNewsStoryTest, OnlyALevelUpThatPassesMatesOpensTheRanking) {
    GoHome();
    Answer("logged/player/void");
    LevelUpTo(8);
    EXPECT_TRUE(Data().BattleMove.ChangedGuildRankingPosition);
    ASSERT_TRUE(StepUntilShown("GuildRanking"));
    StepSeconds(1);
    Picture("rank");
    EXPECT_THAT(TextOf("GuildRanking/Me/Name"), StartsWith("4."));
    Tap("GuildRanking/Ok");
    StepSeconds(0.5);

    Fill(fmt::format(R"({{"guilds": {{"{}": {{"members": {{"104": {{"lvl": 30}}}}}}}}}})", GuildId()));
    LevelUpTo(8);
    EXPECT_FALSE(IsShown("GuildRanking"));

    Owner::Run(Find("Toasts")
                   ->Find("RankToast")
                   ->Get<LocalNotificationSlot>()
                   ->Play(NotificationSlotGuildRankingPositionChangedConfig{5, 3}));
    StepSeconds(4.5);
    EXPECT_THAT(TextOf("RankToast/Me/Name"), StartsWith("3."));
    TakePicture(_product + "-toast-rank");
    StepSeconds(2);
    EXPECT_FALSE(IsShown("RankToast"));

    Fill(fmt::format(R"({{"guilds": {{"900": {{"members": {{"{}": {{"lvl": 8}}}}}}}}}})", Data().Player.Id.Value));
    Data().Player.GuildId.Set(900);
    LevelUpTo(9);
    EXPECT_FALSE(IsShown("GuildRanking"));
}

}  // namespace
}  // namespace Velmora
