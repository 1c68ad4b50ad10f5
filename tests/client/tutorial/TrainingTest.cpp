#include "client/battle/line/AttackPointsTooltip.h"
#include "client/tutorial/InitialTutorial_ServerData.h"
#include "client/tutorial/training/GuildMasterMessageAnimation.h"
#include "client/tutorial/training/TrainingDicesController.h"
#include "client/tutorial/training/TrainingPanel.h"
#include "client/tutorial/training/TrainingPlayButton.h"
#include "client/tutorial/training/TrainingPreviewPanel.h"
#include "client/tutorial/training/Trainings.h"
#include "client/tutorial/training/TrainingsDataInitializer.h"
#include "engine/canvas/Canvas.h"
#include "engine/input/Button.h"
#include "engine/scene/Time.h"
#include "game/runtime/GameEvents.h"
#include "tests/support/client/FindTagged.h"
#include "tests/support/client/ShellTest.h"
#include "tests/support/client/WaitingTutorial.h"

namespace Velmora {
namespace {

using namespace testing;
using Fighter = BattleData::Fighter;

constexpr std::string_view LongSpeech =
    "Three swords! That is an attack, and every attack wins points for our guild. Roll again, and let us show this "
    "heap of straw what we are made of.";

// The test plays the tutorial's part.
class TrainingTest : public ShellTest {
protected:
    explicit TrainingTest(std::string product = "velmora") : ShellTest(std::move(product), WithoutGuild()) {}

    static Server::WorldSettings WithoutGuild() {
        Server::WorldSettings world = Server::LoadWorldSettings();
        world.NewPlayersHaveGuild = false;
        return world;
    }

    void BeginAtHome() {
        _server.Control("tutorial 999");
        PlayAsGuest();
        ASSERT_TRUE(StepUntil([] { return !!PanelsManager::GetShowedPanel(PanelType::ChooseGuildPanelV2); }));
        Settle();
        TutorialManager& tutorials = *GameServices::TutorialManager();
        const auto tutorial = std::make_shared<WaitingTutorial>(tutorials, "player/savetutorial");
        const auto firstRoll = std::make_shared<TutorialStep>(*tutorial->Script.front());
        firstRoll->Tag = "training_play_button";
        tutorial->Script.insert(tutorial->Script.begin(), firstRoll);
        ASSERT_TRUE(tutorials.StartTutorial(tutorial));
        _world.Setup();
        if (_product == "kestrow")
            Trainings::Initialize(DrevikTrainingsDataInitializer());
        else
            Trainings::Initialize(BasicTrainingsDataInitializer());
        PanelsManager::ShowWithoutFail(PanelType::Main);
        ASSERT_TRUE(StepUntilShown("Panels/Main"));
        Settle();
        TakeRequests();
    }

    void TapTagged(std::string_view tag) {
        ASSERT_TRUE(StepUntil([&] { return !FindTagged(tag).empty(); })) << tag;
        StepSeconds(0.4);
        if (tag.starts_with("training_slot")) ScrollTo(*FindTagged(tag).front());  // from below a bubble
        Tap(*FindTagged(tag).front());
    }
    void Enter(std::string_view tag) {
        TapTagged(tag);
        ASSERT_TRUE(StepUntilShown("TrainingPanel/Roll"));
        StepSeconds(0.5);
    }
    void GoBackHome() {
        Tap("BottomMenu/Home");
        ASSERT_TRUE(StepUntilShown("Panels/Main"));
    }

    Engine::Ref<TrainingPanel> Screen() {
        return PanelsManager::GetShowedPanel<TrainingPanel>(PanelType::TrainingPanel);
    }
    GuildMasterMessageAnimation& Speech() { return *GameServices::GetService<GuildMasterMessageAnimation>(); }
    bool IsFree() { return Find("TrainingPanel/Roll")->Get<TrainingPlayButton>()->IsFree(); }

    void Roll() {
        const auto isInFront = [this] { return !IsShown("CritAttack") && !IsShown("GiftSend") && !IsShown("LevelUp"); };
        ASSERT_TRUE(StepUntil([&] { return IsFree() && isInFront(); }));
        Tap("TrainingPanel/Roll");
        Settle();
    }
    void Roll(int times) {
        for (int i = 0; i < times; ++i) Roll();
    }
    void Strike() {
        ASSERT_TRUE(StepUntilShown("CritAttack"));
        StepSeconds(0.5);
        EXPECT_EQ(TextOf("CritAttack/EnemyName"), "Dummy");
        TapTagged("crit_attack_top");
        ASSERT_TRUE(StepUntilShown("CritAttack/Collect"));
        StepSeconds(0.5);
        TakePicture(_product + "-trainingcrit");
        Tap("CritAttack/Collect");
    }
    void TakeLevel() {
        ASSERT_TRUE(StepUntilShown("LevelUp/Collect"));
        StepSeconds(1);
        Tap("LevelUp/Collect");
        StepSeconds(0.5);  // the roll button lies below
    }

    InitialTutorial_ServerData _world;
    bool _isDone = false;
};

class ProductTrainingTest : public TrainingTest, public WithParamInterface<std::string> {
protected:
    ProductTrainingTest() : TrainingTest(GetParam()) {}
};
INSTANTIATE_TEST_SUITE_P(Products, ProductTrainingTest, Values("velmora", "kestrow"));

TEST_P(ProductTrainingTest, TheFirstReachesItsGoalWithTheTenthRoll) {
    BeginAtHome();
    TakePictures(_product + "-traininghome");
    Enter("training_slot_-1");

    Speech().Show({.Msg = std::string(LongSpeech), .Tag = "NO_SUCH_TEXT", .Animate = true, .ShowDialogueButton = true});
    StepSeconds(1.6);
    EXPECT_FALSE(IsShown("Speech/Bubble"));
    StepSeconds(0.3);
    EXPECT_EQ(TextOf("Speech/Bubble"), LongSpeech);
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("NO_SUCH_TEXT")));
    Screen()->ChangeGoalActive(true);
    EXPECT_TRUE(IsShown("LineHeader/Banner2"));
    TakePictures(_product + "-training");
    const auto mayRoll = [this] { return Find("TrainingPanel/Roll")->Get<Button>()->IsInteractable(); };
    EXPECT_FALSE(mayRoll()) << "the speech waits for a tap";
    TapTagged("training_next_dialogue");
    Speech().Disable();
    EXPECT_TRUE(mayRoll());

    // The first roll is held in a paused game.
    bool isHeld = false;
    GameServices::Rise(SetupDicesRollPauseActionEvent{Late([] { FAIL() << "it was replaced"; })});
    GameServices::Rise(SetupDicesRollPauseActionEvent{Late([&] { isHeld = true; }), [&] { return !isHeld; }});
    Roll();
    ASSERT_TRUE(StepUntil([&] { return isHeld; }));
    Time::SetScale(0);
    Speech().Show({.Tag = "TUTORIAL_10_HELP", .GuildMasterEmotion = AvatarEmotion::Surprised});
    Screen()->ChangeDarkVisible(true);
    Screen()->BumpDices(3, Late([this] { _isDone = true; }));
    StepSeconds(2);
    EXPECT_FALSE(_isDone);
    StepSeconds(0.4);
    EXPECT_TRUE(_isDone);
    EXPECT_THAT(FindTagged("training_next_dialogue"), IsEmpty());
    EXPECT_EQ(Trainings::StepNo(-1), 1);
    TakePicture(_product + "-trainingheld");
    Time::SetScale(1);
    isHeld = false;
    Speech().Disable();
    Screen()->ChangeDarkVisible(false);
    ASSERT_TRUE(StepUntil([] { return Trainings::StepNo(-1) == 2; }));

    Roll(5);
    Strike();
    Roll(3);
    TakeLevel();
    Roll();
    EXPECT_FALSE(Trainings::AchievedGoal(-1, false));
    Strike();
    ASSERT_TRUE(StepUntil([] { return Trainings::AchievedGoal(-1, false); }));
    EXPECT_FALSE(Trainings::AchievedGoal(-1, true));
    ASSERT_TRUE(StepUntil([] { return Trainings::AchievedGoal(-1, true); }));
    EXPECT_EQ(Trainings::Find(-1)->CurrentScore(), 2000);
    EXPECT_TRUE(IsShown("Goal/Reached"));
    EXPECT_THAT(TakeTasks(), Contains("logged/battle/tutorial").Times(10));
}

TEST_P(ProductTrainingTest, TheSecondIsWonWithTheGuildMastersHelp) {
    BeginAtHome();
    Enter("training_slot_-2");
    Screen()->ChangeGoalActive(true);
    EXPECT_FALSE(IsShown("Speech/Speaker"));
    EXPECT_EQ(static_cast<bool>(Screen()->GmHero()), _product == "velmora");

    Roll();
    ASSERT_TRUE(StepUntilShown("GiftSend"));
    StepSeconds(0.5);
    EXPECT_EQ(TextOf("GiftSend/Card2/Name"), "Rook");
    TakePicture(_product + "-traininggift");
    TapTagged("gift_select");
    TapTagged("gift_send");
    Screen()->Attack(-2, 7900);
    Roll(3);

    Screen()->PlayGiftAnimation(Late([this] { _isDone = true; }));
    StepSeconds(1);
    TakePicture(_product + "-trainingpresent");
    ASSERT_TRUE(StepUntil([this] { return _isDone; }));
    InitialTutorial_ServerData::AddAttackPointsGift(3360, [this] {
        Screen()->Attack(Data().Player.Id.Value, 3360);
        Screen()->AttackPoints()->UseAttackPoints();
        InitialTutorial_ServerData::AnnounceGifts();
    });
    Speech().Show({.Msg = std::string(LongSpeech), .ShowDialogueButton = true});
    StepSeconds(0.6);
    TakePictures(_product + "-training2");
    Speech().Disable();
    TapTagged("training_attack_points_button");
    TapTagged("attack_points_-1");
    StepFrames(2);
    EXPECT_THAT(FindTagged("training_attack_points_button"), IsEmpty());

    Roll(4);
    Strike();
    Screen()->Attack(-2, 7900);
    Roll();
    TakeLevel();
    ASSERT_TRUE(StepUntil([] { return Trainings::AchievedGoal(-2, true); }));
    EXPECT_EQ(Trainings::Find(-2)->CurrentScore(), 20000);
    EXPECT_THAT(TakeTasks(), Not(Contains(HasSubstr("gift"))));
}

TEST_P(ProductTrainingTest, TheSkirmishIsEnteredOverThePreviewAndWon) {
    BeginAtHome();
    EXPECT_EQ(TextOf("Training3/Score1"), "7");
    InitialTutorial_ServerData::CreateTrainingData();
    TapTagged("training_slot_-3");
    ASSERT_TRUE(StepUntilShown("TrainingPreview"));
    const auto preview = PanelsManager::GetShowedPanel<TrainingPreviewPanel>(PanelType::TrainingPreview);
    EXPECT_EQ(TextOf("TrainingPreview/ToEnd"), "01:00") << "however long the master speaks";
    preview->ScrollUp(1);
    StepSeconds(1.2);
    preview->AddCanvasToOutpost();
    preview->AddCanvasToOutpost();
    SceneObject& outpost = *FindTagged("training_line_slot_9").at(0)->Parent();
    EXPECT_EQ(outpost.Get<Canvas>()->SortingOrder, 101);
    TakePictures(_product + "-trainingpreview");
    preview->RemoveCanvasToOutpost();
    Step();
    EXPECT_FALSE(outpost.Get<Canvas>());

    Enter("training_line_slot_9");
    EXPECT_EQ(TextOf("LineHeader/Length"), "1m 0s");
    Screen()->StartSkirmish();
    const std::int64_t end = GameServices::GetCurrentTimestamp() + 60;
    StepSeconds(9);
    EXPECT_FALSE(IsShown("TrainingPanel/Hand"));
    ASSERT_TRUE(StepUntilShown("TrainingPanel/Hand", 1.5));
    TakePictures(_product + "-training3");
    Roll();
    EXPECT_FALSE(IsShown("TrainingPanel/Warning"));
    GameServices::Rise(TutorialBlockedInputClicked{});
    ASSERT_TRUE(StepUntilShown("TrainingPanel/Warning", 0.1));
    StepSeconds(2.1);
    EXPECT_FALSE(IsShown("TrainingPanel/Warning"));

    ASSERT_TRUE(StepUntil([end] { return GameServices::GetCurrentTimestamp() > end - 10; }, 60));
    TakeRequests();
    Roll();
    EXPECT_THAT(TakeRequests(), Contains(HasSubstr(R"("step_no":5)")));
    Strike();
    ASSERT_TRUE(StepUntilShown("TrainingPanel/Victory", 12));
    EXPECT_TRUE(Trainings::IsBattleFinished(-3));
    EXPECT_FALSE(IsShown("TrainingPanel/Roll"));
    StepSeconds(1);
    EXPECT_GE(Trainings::Find(-3)->DisplayedScore, Trainings::Find(-3)->EnemyScore() + 200);
    TakePictures(_product + "-trainingwon");

    GoBackHome();
    EXPECT_EQ(TextOf("Training3/Score1"), "10");
    EXPECT_TRUE(IsShown("Training3/Ended"));
    GameServices::TutorialManager()->StopTutorial();
    StepFrames(2);
    EXPECT_FALSE(IsShown("Main/Training1"));
}

TEST_F(TrainingTest, OnlyATrainingThatTakesTheTapAsksForAFight) {
    BeginAtHome();
    TutorialManager& tutorials = *GameServices::TutorialManager();
    tutorials.StopTutorial();
    const auto tutorial = std::make_shared<WaitingTutorial>(tutorials, "player/savetutorial");
    for (const char* tag : {"training_slot_-1", "training_slot_-2", "training_slot_-3"}) {
        const auto step = std::make_shared<TutorialStep>(*tutorial->Script.front());
        step->Tag = tag;
        tutorial->Script.push_back(step);
    }
    ASSERT_TRUE(tutorials.StartTutorial(tutorial));
    for (const char* seen : {"ToCome ToCome ToCome", "Next ToCome ToCome", "Done Next ToCome", "Done Done Next"}) {
        PanelsManager::Show(PanelType::Hero);
        StepSeconds(0.5);
        GoBackHome();
        std::string states;
        for (const std::string card : {"Training1/", "Training2/", "Training3/"})
            for (const std::string state : {"ToCome", "Next", "Done"})
                if (IsShown(card + state)) states += (states.empty() ? "" : " ") + state;
        EXPECT_EQ(states, seen) << "step " << tutorials.CurrentStepIndex;
        TakePicture("training-cards-" + std::to_string(tutorials.CurrentStepIndex));
        tutorials.SetShouldWait(false);
    }
}

TEST_F(TrainingTest, EachAcceptedRollCountsOnce) {
    BeginAtHome();
    Enter("training_slot_-1");
    const auto training = Trainings::Find(-1);

    // Refused, and lost with the connection.
    Answer("logged/battle/tutorial", R"({"ysmg": "Not now."})");
    Roll();
    EXPECT_TRUE(StepUntil([this] { return IsFree(); }, 1));
    Answer("logged/battle/tutorial", "");
    StepSeconds(5);
    Control("silence on");
    Tap("TrainingPanel/Roll");
    StepSeconds(0.5);
    Control("silence off");
    Control("drop");
    ASSERT_TRUE(WaitUntil([this] { return IsFree(); }));
    Settle();
    StepSeconds(1);
    EXPECT_EQ(training->PlayButtonStepNo, 1);
    EXPECT_EQ(GameServices::TutorialManager()->CurrentStepIndex, 0);

    // Closed between answer and result.
    Roll();
    EXPECT_EQ(GameServices::TutorialManager()->CurrentStepIndex, 1);
    GoBackHome();
    StepSeconds(1);
    EXPECT_EQ(training->CurrentScore(), 200);
    Enter("training_slot_-1");
    StepSeconds(3);
    EXPECT_EQ(training->DisplayedScore, 200);
    EXPECT_EQ(training->StepNo, 2);

    // A second answer before the first result is shown.
    for (int i = 0; i < 2; ++i) Fill(R"({"move": {"slots": [1, 1, 1], "type": 1, "val": 40}})");
    GameServices::Rise(ScoreUpdateExecute(Data().UpdateNumber(), {}));
    StepSeconds(4);
    EXPECT_EQ(training->DisplayedScore, 280);

    // An unknown training.
    GoBackHome();
    PanelsManager::ShowWithoutFail(PanelType::TrainingPanel, TrainingPanel::Config{-9});
    ASSERT_TRUE(StepUntilShown("TrainingPanel/Roll"));
    StepSeconds(0.5);
    EXPECT_EQ(TextOf("LineHeader/Score1"), "0");
    TakeRequests();
    Roll();
    EXPECT_THAT(TakeRequests(), Contains(HasSubstr(R"("step_no":0)")));
    StepSeconds(4);
}

TEST_F(TrainingTest, TheWorldHasTwoGuildsAndNineFinishedLines) {
    BeginAtHome();
    const std::int64_t me = Data().Player.Id.Value;
    const auto is = [](std::int64_t id, bool isOwner) {
        return AllOf(testing::Field(&Fighter::Id, id), testing::Field(&Fighter::LineOwner, isOwner));
    };
    EXPECT_THAT(Trainings::Find(-3)->Team1,
                ElementsAre(is(me, false), is(-3, true), is(-2, true), is(-4, false), is(-5, false), is(-6, false)));
    EXPECT_EQ(Data().Guilds.GetGuild(-1)->Members.GetGuildMaster()->Id, -11);
    EXPECT_EQ(Data().PlayersInfo.GetPlayer(-16)->GuildId.Value, -1);
    EXPECT_EQ(Data().Guilds.GetGuild(0)->Banner.Value.GenerateKey(), "1_4_2_3_1_0");
    EXPECT_EQ(Data().Chat.Size(), 1u);

    Fill(R"({"player": {"name": "Ada \"the\" Bold"}})");
    EXPECT_EQ(Data().Guilds.FindGuildMember(me)->Name(), "Ada \"the\" Bold");

    InitialTutorial_ServerData::CreateTrainingData();
    const auto battle = Data().BattleLog.GetBattle(-3);
    std::string results;
    for (int line = 0; line < 9; ++line) {
        const LineScore score = battle->Actions().GetLineScore(0, line);
        results += score.Team1 > score.Team2 ? 'W' : 'L';
        EXPECT_TRUE(battle->Actions().IsLineFinished(line, GameServices::GetCurrentTimestamp() + 1));
    }
    EXPECT_EQ(results, "LWWWLWWLL");
    EXPECT_EQ(battle->Actions().GetLineScore(0, 9).Team2, Trainings::Find(-3)->EnemyScore());

    const auto rewardFor = [this](std::uint64_t character) {
        const auto reward = DrevikTrainingsDataInitializer::LazyReward();
        Data().Player.Skin.Set({.SkinColorId = character});
        return reward->Id();
    };
    EXPECT_EQ(rewardFor(501), 499u);
    EXPECT_EQ(rewardFor(505), 486u);
    EXPECT_EQ(rewardFor(506), 507u);
}

}  // namespace
}  // namespace Velmora
