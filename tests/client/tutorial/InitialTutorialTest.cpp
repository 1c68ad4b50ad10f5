#include "client/tutorial/InitialTutorial.h"

#include "client/shell/panels/PanelsManager.h"
#include "client/tutorial/TutorialGuildMasterMessage.h"
#include "client/tutorial/TutorialUtils.h"
#include "client/tutorial/training/TrainingDicesController.h"
#include "client/tutorial/training/Trainings.h"
#include "engine/canvas/Canvas.h"
#include "engine/scene/Time.h"
#include "engine/text/Label.h"
#include "framework/ui/ILocalization.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "localserver/wire/Documents.h"
#include "tests/support/client/TutorialPlayer.h"
#include "tests/support/client/WaitingTutorial.h"

#include <boost/json.hpp>
#include <fmt/format.h>
#include <numeric>

namespace Velmora {
namespace {

using namespace testing;

class InitialTutorialOfProductTest : public TutorialPlayer, public WithParamInterface<std::string> {
protected:
    InitialTutorialOfProductTest() : TutorialPlayer(GetParam()) {}
    template <class T>
    T Either(T velmora, T kestrow) const {
        return _product == "kestrow" ? kestrow : velmora;
    }

    void ExpectInTheLight(int step, const std::string& moment) {
        ASSERT_NO_FATAL_FAILURE(PlayUntilStep(step));
        ASSERT_TRUE(StepUntilWanted());
        Wait(1);
        EXPECT_FALSE(IsShown("TutorialBlocker/Dark")) << moment;
        TakePicture(_product + "-tutorial-" + moment);
    }

    void ExpectEveryStepAtTheServer() {
        const int total = Either(104, 105);
        std::vector<std::int64_t> numbers, expected(total), returns;
        std::vector<std::string> otherTasks;
        std::iota(expected.begin(), expected.end(), 1);
        for (const Server::ReceivedRequest& request : _server.Requests()) {
            const Server::Document sent = Server::ParseDocument(request.Document).value();
            if (!sent.contains("tut_ver")) continue;
            EXPECT_EQ(Server::NumberIn(sent, "step_all"), total);
            numbers.push_back(Server::NumberIn(sent, "step_no"));
            if (sent.contains("return_to_step")) returns.push_back(Server::NumberIn(sent, "return_to_step"));
            if (request.Task != "logged/player/savetutorial") otherTasks.push_back(request.Task);
        }
        EXPECT_EQ(numbers, expected);
        EXPECT_THAT(otherTasks, ElementsAre("logged/player/changename", "logged/guild/join"));
        EXPECT_EQ(returns,
                  Either<std::vector<std::int64_t>>({7, 11, 11, 13, 15, 64, 64, 68, 68, 72, 122, 133, 137, 999},
                                                    {5, 5, 5, 11, 12, 61, 61, 68, 68, 72, 123, 134, 138, 999}));
    }
};
INSTANTIATE_TEST_SUITE_P(Products, InitialTutorialOfProductTest, Values("velmora", "kestrow"));

TEST_P(InitialTutorialOfProductTest, LeadsANewPlayerIntoAGuild) {
    _pictures = "";
    Begin();
    EXPECT_EQ(Tutorials().CurrentTutorial()->Steps().size(), 149u);
    const Bridge::PlayerSkin firstLook = Data().Player.Skin.Value;
    if (_product == "velmora") ASSERT_NO_FATAL_FAILURE(ExpectInTheLight(10, "dressed"));
    ASSERT_NO_FATAL_FAILURE(PlayUntilStep(80));
    for (const char* card : {"GiftSend/Card1", "GiftSend/Card3"}) {  // no blocker is on, and their buttons end no step
        Tap(card);
        Wait(0.3);
        ASSERT_TRUE(IsShown("GiftSend/Card2/Send")) << card;
    }

    ASSERT_NO_FATAL_FAILURE(PlayUntilStep(Either(134, 135)));
    Tap("BottomMenu/Home");  // only the covers keep the player in the skirmish
    Tap("TrainingPanel");
    EXPECT_TRUE(StepUntilShown("TrainingPanel/Warning", 0.1));
    ASSERT_NO_FATAL_FAILURE(ExpectInTheLight(Either(136, 137), "victory"));

    ASSERT_NO_FATAL_FAILURE(PlayUntilStep(Either(142, 141)));
    const auto gift = [this] {
        const auto keys = Data().SkinsInventory.Get(153);
        return Either<std::int64_t>(keys ? keys->Amount.Value : 0, Data().Player.Energy.Value);
    };
    const std::int64_t before = gift();
    ASSERT_NO_FATAL_FAILURE(PlayUntilStep(143));
    Settle();
    EXPECT_EQ(gift() - before, Either(2, 10));

    ASSERT_NO_FATAL_FAILURE(PlayUntilStep(148));
    const auto isReminded = [this] { return IsShown("TutorialMessage/Dismiss"); };
    for (int pull = 0; pull < 3; ++pull) {
        Drag({0, -100}, {0, 0});
        EXPECT_FALSE(WaitFor(isReminded, 15)) << "the player is still looking";
    }
    ASSERT_TRUE(WaitFor(isReminded, 7));
    TakePicture(_product + "-tutorial-reminder");
    Tap("TutorialMessage/Dismiss");
    ASSERT_NO_FATAL_FAILURE(PlayToTheEnd());
    ASSERT_TRUE(StepUntilShown("Main/Battles"));
    Settle();
    ExpectEveryStepAtTheServer();
    EXPECT_FALSE(IsShown("Cover/Sheet"));
    EXPECT_FALSE(IsShown("Main/Trainings"));

    // The guild master has the first word. What had to wait comes when the player is at home the next time.
    Wait(3);
    EXPECT_TRUE(IsShown("Cloud/Speech"));
    TakePicture(_product + "-tutorial-home");
    Tap("BottomMenu/HeroTab");
    Wait(1);
    Tap("BottomMenu/Home");
    Wait(1);
    TakeGreetings();
    EXPECT_THAT(TakeTasks(), Contains("logged/player/collectdailyreward"));
    Wait(1);
    TakePicture(_product + "-tutorial-greeted");
    EXPECT_TRUE(IsFrontMost(Find("BottomMenu/HeroTab")));

    StartAgain();
    ASSERT_TRUE(StepUntilShown("Main/Battles"));
    EXPECT_FALSE(IsRunning());
    EXPECT_EQ(Data().Player.Name.Value, "Wren");
    EXPECT_NE(Data().Player.Skin.Value, firstLook);
}

TEST_P(InitialTutorialOfProductTest, LosesNoStepToAGermanWhoHammersOnTheRollButton) {
    _hammers = true;
    _pictures = "-de";
    ASSERT_TRUE(StepUntilShown("PrivacyPolicy/Accept"));
    SetLanguage("de");
    Begin();
    ASSERT_NO_FATAL_FAILURE(PlayToTheEnd());
    Settle();
    ExpectEveryStepAtTheServer();
}

TEST_P(InitialTutorialOfProductTest, GoesOnAtEachStepThatItReturnsTo) {
    struct Place {
        PanelType Screen;
        // The path of the label and the text, if the first tap is on a speech or beside one.
        std::string Speech, Tag;
    };
    const Place hero{PanelType::Hero, "", ""};
    const auto home = [](const char* tag) { return Place{PanelType::Main, "Cloud/Speech", tag}; };
    const auto line = [](const char* tag) { return Place{PanelType::TrainingPanel, "Speech/Words", tag}; };
    std::map<int, Place> places{{Either(7, 5), hero},
                                {Either(13, 11), home("TUTORIAL_3_1")},
                                {Either(15, 12), home(Either("TUTORIAL_3_2", "TUTORIAL_3_1"))},
                                {Either(64, 61), hero},
                                {68, home("TUTORIAL_5_1")},
                                {72, line("TUTORIAL_6_1")},
                                {Either(122, 123), home("TUTORIAL_8_1")},
                                {Either(133, 134), line("TUTORIAL_10_1")},
                                {Either(137, 138), home("TUTORIAL_11_1")}};
    if (_product == "velmora") places.emplace(11, Place{PanelType::HeroEdit, "TutorialMessage/Words", "TUTORIAL_2_1"});

    Begin();
    std::set<int> returns;
    for (const auto& step : Tutorials().CurrentTutorial()->Steps())
        if (step->ReturnToStep.value_or(999) != 999) returns.insert(*step->ReturnToStep);
    ASSERT_EQ(returns.size(), places.size());
    for (const int index : returns) {
        SCOPED_TRACE(index);
        Settle();
        Control(fmt::format("tutorial {}", index));
        ASSERT_NO_FATAL_FAILURE(Resume());
        ASSERT_TRUE(StepUntilWanted());
        const Place& place = places.at(index);
        EXPECT_TRUE(PanelsManager::GetShowedPanel(place.Screen));
        if (!place.Tag.empty()) {
            EXPECT_EQ(TextOf(place.Speech), FindLocalization()->Translate(place.Tag));
        }
        ASSERT_NO_FATAL_FAILURE(PlayUntilStep(Index() + 2));
    }
}

class InitialTutorialTest : public TutorialPlayer {
protected:
    static constexpr int SecondTraining = 72, ItsFirstRoll = 73, ItsHeldRoll = 76, AfterSkirmish = 137,
                         NamePrompt = 143, JoinButton = 148;

    bool IsInSight(std::string_view text) {
        return StepUntil(
            [&] {
                return std::ranges::any_of(Root().GetAll<Label>(), [&](const auto& label) {
                    return label->IsEnabled() && label->Text() == text;
                });
            },
            1);
    }
};

TEST_F(InitialTutorialTest, WhatTheServerHasKeptDecidesWhetherAndWhereItStarts) {
    const struct {
        const char* Save;
        int Guild;
        std::optional<int> Start;  // none: it is completed
        bool IsLogged = false;
    } cases[] = {{"", 0, 0},
                 {R"("tut_ver": 15)", 0, 0},
                 {R"("tut_ver": 15, "ret_to_step": 71)", 0, 71},
                 {R"("tut_ver": 15, "ret_to_step": 148)", 0, 148},
                 {R"("tut_ver": 15, "ret_to_step": 149)", 0, {}, true},
                 {R"("tut_ver": 15, "ret_to_step": -1)", 0, {}, true},
                 {R"("tut_ver": 14)", 0, {}, true},
                 {R"("ret_to_step": 999)", 0, 0},
                 {R"("ret_to_step": -1)", 0, 0},
                 {R"("tut_ver": 0)", 5, {}},
                 {R"("tut_ver": 15, "ret_to_step": 20)", 5, {}}};
    ASSERT_TRUE(StepUntilShown("PrivacyPolicy/Accept"));
    for (const auto& c : cases) {
        SCOPED_TRACE(c.Save);
        Data().TutorialSave.Clear();
        Data().Update(fmt::format(R"({{"tutorial": {{{}}}, "player": {{"guild": {}}}}})", c.Save, c.Guild));
        TakeLog();
        const InitialTutorial tutorial;
        EXPECT_EQ(tutorial.IsCompleted() ? std::nullopt : std::optional(tutorial.InitStep()), c.Start);
        EXPECT_EQ(testing::Value(TakeLog(), Contains(HasSubstr("Tutorial completed\nsave version: "))), c.IsLogged);
    }
}

TEST_F(InitialTutorialTest, ARollOutlastsARefusalALostConnectionAndARestart) {
    Begin(SecondTraining);
    ASSERT_TRUE(StepUntilWanted());
    PressKey(Key::Escape);
    Control("drop");
    Settle();
    EXPECT_EQ(Index(), SecondTraining);
    EXPECT_THAT(GameServices::GetService<PanelsManager>()->BackStack(), ElementsAre(PanelType::TrainingPanel));

    const Vector2 corner = Find("Canvas")->WorldBounds().Min;
    ASSERT_TRUE(StepUntilWanted());
    Tap(corner + Vector2{20, 20});
    EXPECT_GT(Index(), SecondTraining) << "a speech goes on with any tap";

    ASSERT_NO_FATAL_FAILURE(PlayUntilStep(ItsFirstRoll));
    ASSERT_TRUE(StepUntilWanted());
    for (float y = 20; y < 1136; y += 60)
        for (float x = 20; x < 640; x += 100)
            if (!Wanted()->WorldBounds().Contains(corner + Vector2{x, y})) Tap(corner + Vector2{x, y});
    EXPECT_EQ(Index(), ItsFirstRoll);
    Answer("logged/battle/tutorial", R"({"ysmg": "Not now."})");
    ASSERT_TRUE(StepUntilWanted());
    Tap(*Wanted());
    Settle();
    EXPECT_EQ(Index(), ItsFirstRoll);
    EXPECT_TRUE(IsShown("TutorialHand"));
    EXPECT_TRUE(IsInSight("Not now."));
    Answer("logged/battle/tutorial", "");

    ASSERT_TRUE(StepUntilWanted());
    Control("silence on");
    Tap(*Wanted());
    StepSeconds(0.5);
    EXPECT_EQ(Index(), ItsFirstRoll);
    Control("silence off");  // first, or it might swallow the next login too
    Control("drop");
    Settle();

    ASSERT_NO_FATAL_FAILURE(PlayUntilStep(ItsHeldRoll));
    ASSERT_EQ(Time::Scale(), 0);
    Control(R"(push {"forceinit": 1})");
    ASSERT_TRUE(StepUntil([this] { return !IsRunning(); }));
    EXPECT_EQ(Time::Scale(), 1);
    ASSERT_TRUE(StepUntil([this] { return IsRunning(); }));
    EXPECT_EQ(Index(), SecondTraining);
    EXPECT_EQ(Trainings::StepNo(-2), 1);
    PlayUntilStep(ItsHeldRoll + 2);
}

// The login tells of the new level too, but its window would lie between the roll button and the step.
TEST_F(InitialTutorialTest, ANewLevelWhoseAnswerIsLostComesWithItsRoll) {
    constexpr int FirstTraining = 15, RollToLevel2 = 47, AfterItsWindow = 53;
    Begin(FirstTraining);
    ASSERT_NO_FATAL_FAILURE(PlayUntilStep(RollToLevel2));
    Settle();
    Control("mute logged/battle/tutorial");
    ASSERT_NO_FATAL_FAILURE(PlayUntil([this] { return _server.Requests().back().Task == "logged/battle/tutorial"; }));
    Control("drop");
    PlayUntilStep(AfterItsWindow);
}

// The dice of a last roll may still stop when the time is up.
TEST_F(InitialTutorialTest, TheVictoryWaitsForTheWindowOfTheLastRoll) {
    constexpr int Skirmish = 133, Victory = 136;
    const auto now = GameServices::GetCurrentTimestamp;
    Begin(Skirmish);
    ASSERT_TRUE(StepUntilWanted());
    Tap(*Wanted());
    ASSERT_TRUE(WaitFor([end = now() + 52, now] { return now() >= end; }, 60));  // from now on a roll is a crit
    // The screen looks at the clock once in a second. Late in it, so that it ends the fight after the clock does.
    ASSERT_TRUE(
        StepUntil([this, left = TextOf("LineHeader/LineTimer")] { return TextOf("LineHeader/LineTimer") != left; }));
    _clock->Advance(std::ceil(_clock->GetSecondsFromStartup()) - _clock->GetSecondsFromStartup() + 0.8);
    GameServices::Rise(SetupDicesRollPauseActionEvent{.BlockingFunc = [] { return Trainings::IsBattleFinished(-3); }});
    Tap("TrainingPanel/Roll");

    ASSERT_TRUE(StepUntilShown("CritAttack", 12));
    ASSERT_TRUE(Trainings::IsBattleFinished(-3));
    Wait(5);
    EXPECT_LT(Index(), Victory);
    ASSERT_NO_FATAL_FAILURE(PlayUntilStep(Victory));
    Wait(0.5);
    EXPECT_FALSE(IsShown("CritAttack"));
    EXPECT_TRUE(IsShown("Speech/Words"));
    ASSERT_NO_FATAL_FAILURE(PlayUntilStep(Victory + 1));
}

TEST_F(InitialTutorialTest, ARefusedNameIsAskedAgainAndOnlyARealJoinEndsIt) {
    Begin(AfterSkirmish);
    Answer("logged/player/changename", R"({"ysmg": "That name is taken."})");
    Answer("logged/guild/join", R"({"ysmg": "That guild is full."})");
    ASSERT_NO_FATAL_FAILURE(PlayUntil([this] { return IsShown("ChangePlayerName/Confirm"); }));
    TapWhenShown("ChangePlayerName/Confirm");
    Settle();
    EXPECT_EQ(Index(), NamePrompt);
    EXPECT_TRUE(IsShown("ChangePlayerName"));
    EXPECT_TRUE(IsInSight("That name is taken."));
    Answer("logged/player/changename", "");

    ASSERT_NO_FATAL_FAILURE(PlayUntilStep(JoinButton));
    Wait(0.5);
    ASSERT_TRUE(IsShown("BottomMenu/HeroTab"));
    EXPECT_FALSE(IsFrontMost(Find("BottomMenu/HeroTab")));  // covered, though this run began after the skirmish

    ASSERT_TRUE(StepUntilWanted());
    Tap(*Wanted());
    Settle();
    EXPECT_TRUE(IsInSight("That guild is full."));
    EXPECT_EQ(Index(), JoinButton);

    Tap("ChooseGuild/Query");
    Type("Stormcallers");
    PressKey(Key::Enter);
    Settle();
    TakePicture("velmora-tutorial-too-low");
    EXPECT_EQ(Find("ChooseGuild/GuildSlot/Join")->Get<MultiSwitch>()->State(), 1) << "it is dull";
    TapWhenShown("ChooseGuild/GuildSlot/Join");
    EXPECT_TRUE(IsInSight("You need level 10 for this guild."));
    EXPECT_EQ(Index(), JoinButton);

    StartAgain();
    ASSERT_TRUE(StepUntilShown("ChooseGuild/GuildSlot"));
    EXPECT_FALSE(IsRunning());
}

TEST_F(InitialTutorialTest, AListWithoutGuildsIsNotExplainedAndCanBeSearchedAgain) {
    Begin(AfterSkirmish);
    for (const char* answer : {R"({"ysmg": "Not now."})", R"({"guild_search_ids": []})"}) {
        SCOPED_TRACE(answer);
        Answer("logged/guild/search", answer);
        Control(fmt::format("tutorial {}", AfterSkirmish));
        Resume();
        ASSERT_NO_FATAL_FAILURE(PlayUntilStep(JoinButton));
        EXPECT_FALSE(IsShown("ChooseGuild/Legend"));
    }
    Answer("logged/guild/search", "");
    TapWhenShown("ChooseGuild/Find");

    ASSERT_TRUE(StepUntilWanted());
    Control("mute logged/guild/join");
    Tap(*Wanted());
    ASSERT_TRUE(WaitUntil([this] { return _server.Requests().back().Task == "logged/guild/join"; }));
    Control("drop");
    EXPECT_TRUE(StepUntilShown("Panels/Main")) << "the player is in it, and only the answer is lost";
    EXPECT_FALSE(IsRunning());
    EXPECT_TRUE(StepUntilShown("Main/Battles", 20));
}

TEST_F(InitialTutorialTest, AMaintenanceOrAnUpdateEndsItBeforeItsScreenCloses) {
    Begin(AfterSkirmish);
    for (const char* control : {"maintenance 1", "version 1.0.2"}) {
        SCOPED_TRACE(control);
        _clock->Advance(60);  // past the maintenance
        Control(fmt::format("tutorial {}", AfterSkirmish));
        Resume();
        ASSERT_NO_FATAL_FAILURE(PlayUntil([this] { return IsShown("ChangePlayerName"); }));
        Settle();
        TakeTasks();
        Control(control);
        ASSERT_TRUE(StepUntil([this] { return !IsRunning(); }));
        Wait(2);
        EXPECT_FALSE(IsShown("ChooseGuild") || IsShown("TutorialMessage/Words"));
        EXPECT_THAT(TakeTasks(), Not(Contains("logged/player/savetutorial")));
    }
}

// No button on that way has a tag.
TEST_F(InitialTutorialTest, AnAcceptedInvitationEndsItToo) {
    Begin(AfterSkirmish);
    ASSERT_NO_FATAL_FAILURE(PlayUntilStep(JoinButton));
    Wait(0.5);
    ScrollTo("Invitation/Accept");
    Tap("Invitation/Accept");
    TapWhenShown("GuildJoin/Join");
    ASSERT_TRUE(WaitFor([this] { return IsShown("Main/Battles"); }, 20));
    Wait(11);
    EXPECT_FALSE(IsRunning());
    EXPECT_FALSE(IsShown("TutorialMessage/Words"));
    EXPECT_TRUE(IsFrontMost(Find("BottomMenu/HeroTab")));
}

struct KestrowTutorialTest : TutorialPlayer {
    KestrowTutorialTest() : TutorialPlayer("kestrow") {}
};

TEST_F(KestrowTutorialTest, FindsSomebodyToPointAtInEachGroupOfCharacters) {
    constexpr int SecondVisitToEditor = 61, BackHome = 68;
    const struct {
        int Worn;
        std::uint64_t WornAfterwards;
    } cases[] = {{501, 499}, {499, 501}, {505, 486}, {506, 507}};
    Begin();
    for (const auto& c : cases) {
        SCOPED_TRACE(c.Worn);
        Settle();
        Control(fmt::format("tutorial {}", SecondVisitToEditor));
        Resume();
        Fill(fmt::format(R"({{"player": {{"skin": [{}, 0, 0, 0, 491, 0, 0]}}}})", c.Worn));
        ASSERT_NO_FATAL_FAILURE(PlayUntilStep(BackHome));
        EXPECT_EQ(Data().Player.Skin.Value.SkinColorId, c.WornAfterwards);
    }
}

TEST_F(KestrowTutorialTest, NobodyInTheTrainingsIsACharacterThatThePlayerIsOffered) {
    Begin();
    for (const auto& member : Data().Guilds.GetGuild(0)->Members.GetMembers()) {
        if (member->Id == Data().Player.Id.Value) continue;
        const auto character = Data().StaticSkins.Get(member->Skin.Value.SkinColorId);
        ASSERT_TRUE(character) << member->Id;
        EXPECT_NE(character->Quality.Value, 0) << member->Name() << " is free";
    }
}

TEST_F(KestrowTutorialTest, PlayersMayLookAtEachGroupOfCharactersBeforeTheyClose) {
    constexpr int CloseEditor = 10;
    Begin();
    ASSERT_NO_FATAL_FAILURE(PlayUntilStep(CloseEditor));
    ASSERT_TRUE(StepUntilWanted());
    const auto& groups = Find("Groups/Rows")->Children();
    ASSERT_EQ(groups.size(), 3u);
    for (const auto& group : groups) {
        Tap(*group);
        Wait(0.5);
        EXPECT_EQ(group->Find("Selection")->Get<MultiSwitch>()->State(), 1);
    }
    TakePicture("kestrow-tutorial-groups");
    EXPECT_EQ(Index(), CloseEditor);
}

// ---- The layer beneath the scripts

class TutorialLayerTest : public ShellTest {
protected:
    TutorialLayerTest() {
        GoHome();
        Tutorials().StartTutorial(std::make_shared<WaitingTutorial>(Tutorials()));
    }
    TutorialManager& Tutorials() { return *GameServices::TutorialManager(); }
    TutorialUtils::Action Note(char letter) {
        return [this, letter] { _heard += letter; };
    }
    void Visit(PanelType type) {
        PanelsManager::ShowWithoutFail(type);
        StepSeconds(0.5);
    }

    std::string _heard;
};

TEST_F(TutorialLayerTest, WaitsRunOnceInTheirOrderAndEndWithTheTutorial) {
    using namespace TutorialUtils;
    WaitForPanelOpened(PanelType::Hero, [this] {
        _heard += 'a';
        WaitForPanelOpened(PanelType::Hero, Note('c'));
    });
    WaitForPanelOpened(PanelType::Hero, Note('b'));
    WaitSeconds(0, Note('x'));
    for (const PanelType type : {PanelType::Hero, PanelType::Main, PanelType::Hero}) Visit(type);
    EXPECT_EQ(_heard, "abc");

    WaitForPanelOpened(PanelType::Main, [this] { Tutorials().StopTutorial(); });
    WaitForPanelOpened(PanelType::Main, Note('x'));
    WaitSeconds(0.4f, Note('x'));
    TutorialUtils::WaitUntil([this] { return !Tutorials().IsAnyTutorialActive(); }, Note('x'));
    const Callback<> animationEnd = UntilCleared(Note('x'));
    Visit(PanelType::Main);
    animationEnd();
    WaitFrames(1, Note('d'));
    StepFrames(2);
    EXPECT_EQ(_heard, "abcd");
    EXPECT_EQ(Tutorials().GetCurrentStepNo(), -1);
}

TEST_F(TutorialLayerTest, AnEmptySpeechAndALiftedObjectLastUntilTheStop) {
    GameServices::GetService<TutorialGuildMasterMessage>()->Show({});
    ASSERT_TRUE(StepUntilShown("TutorialMessage/Next"));
    EXPECT_EQ(TextOf("TutorialMessage/Words"), "");

    // The waiting tutorial's step is not numbered, so its number is 0.
    SceneObject& lifted = Show(R"({"name": "Lifted", "OverrideTutorialInputBlockBehaviour": {"_canvasRoot": "Lifted",
        "_steps": [0], "_canvasData": {"OverrideSorting": true, "SortingOrder": 300, "SortingLayerName": "UI"}}})");
    GameServices::Rise(TutorialStepChangedDataSet{});
    StepFrames(2);
    ASSERT_TRUE(lifted.Get<Canvas>());
    EXPECT_EQ(lifted.Get<Canvas>()->SortingOrder, 300);

    Tutorials().StopTutorial();
    GameServices::Rise(TutorialStepChangedDataSet{});
    StepFrames(2);
    EXPECT_FALSE(lifted.Get<Canvas>());
    EXPECT_FALSE(IsShown("TutorialMessage/Words"));
}

}  // namespace
}  // namespace Velmora
