#include "client/battle/line/AttackPointsTooltip.h"
#include "client/battle/roll/CritAttackPanel.h"
#include "client/hero/figure/HeroRenderer.h"
#include "client/shell/GameServices.h"
#include "client/tutorial/GuildMasterFigure.h"
#include "client/tutorial/InitialTutorial_ServerData.h"
#include "client/tutorial/steps/TrainingScript.h"
#include "client/tutorial/training/Trainings.h"
#include "game/model/Root.h"

namespace Velmora {

namespace {

using namespace Script;
using enum AvatarEmotion;

constexpr std::int64_t TrainingId = -2;
// With the rolls they make up the goal.
constexpr std::int64_t AttackPoints = 3360, GuildMasterScore = 7900;

TutorialStep HighlightTrainingBattle() {
    return HighlightTutorialTag("training_slot_-2", "enter training").Does(CoverOn).Does([] {
        ShowBubble(BubbleOf("TUTORIAL_5_3", Happy2));
    });
}

// Here the guild master fights on the line, so the face is that figure's.
TutorialStep FighterSays(std::string tag, AvatarEmotion emotion) {
    return Speech(std::move(tag)).Does(FighterFace(emotion)).Finally(HideSpeech);
}

TutorialStep GuildMasterAttack() {
    return TutorialStep().Does([] {
        if (const auto screen = TrainingScreen()) screen->Attack(GuildMasterId(), GuildMasterScore);
    });
}

TutorialStep PlayGiftAnimation() {
    return TutorialStep().Numbered("gift animation").Blocking().Holds([] {
        if (const auto screen = TrainingScreen()) screen->PlayGiftAnimation(TutorialUtils::UntilCleared(Release));
    });
}

void GiveAttackPoints() {
    InitialTutorial_ServerData::AddAttackPointsGift(AttackPoints, [] {
        if (const auto screen = TrainingScreen()) {
            screen->Attack(GameServices::Data()->Player.Id.Value, AttackPoints);
            screen->AttackPoints()->UseAttackPoints();  // closes the list
        }
        InitialTutorial_ServerData::AnnounceGifts();
    });
}

TutorialStep WaitForResult() {
    return TutorialStep().Blocking().Holds([] {
        if (const auto crit = PanelsManager::GetShowedPanel<CritAttackPanel>(PanelType::CritAttack))
            crit->ShowResultAction(TutorialUtils::UntilCleared(Release));
    });
}

void Celebrate() {
    InitialTutorial_ServerData::AnnouncePlayer();
    if (const auto screen = TrainingScreen(); screen && screen->OurHero()) screen->OurHero()->SetupEmotion(Happy);
}

TutorialStep LastSpeech() {
    return FighterSays("TUTORIAL_7_6", Happy).Numbered("dialogue").Restores(8).ReturnsTo("home before skirmish");
}

}  // namespace

StepList Training2_Steps::Get() {
    const TrainingEntrance entrance;
    return Joined({
        StepList{
            HighlightTrainingBattle().Does(entrance.ByTap()),
            entrance.OpeningSpeech(TrainingId, "TUTORIAL_6_1")
                .At("training 2")
                .Restores(5)
                .ReturnsTo("training 2")
                .Finally(ShowGoal),
            Roll(),  // the first: a gift
        },
        HeldRoll("wait for gift and show dialogue", Normal, {"TUTORIAL_6_1_2"}),
        StepList{
            WaitForOpening(PanelType::GiftSend).Numbered("wait for gifts select panel"),
            HighlightTutorialTag("gift_select", "select gift"),
            WaitSeconds(1),
            HighlightTutorialTag("gift_send", "send gift").Blocking(false),
            FighterSays("TUTORIAL_6_2", Happy),
            GuildMasterAttack(),
            BumpPlayButton(),
            Roll().WithHand(3),
            Roll().WithHand(6),
            Roll().WithHand(6),
            WaitUntil(HasShownRolls(TrainingId, 4)),
            FighterSays("TUTORIAL_6_3", Crying),
            PlayGiftAnimation(),
            WaitFrames(1),
            FighterSays("TUTORIAL_6_4", Happy).Does(GiveAttackPoints),
            HighlightTutorialTag("training_attack_points_button", "tap attack points button"),
            WaitFrames(2),
            HighlightTutorialTag("attack_points_-1", "use attack points"),
            WaitSeconds(1),
            FighterSays("TUTORIAL_6_5", Happy2),
            TutorialStep().Does(FighterFace(Normal)),
            Roll().WithHand(3),
            Roll().WithHand(6),
            WaitUntil(HasShownRolls(TrainingId, 6), FighterFace(Happy2)),
            Roll().WithHand(3),  // the seventh: a shield
            TutorialStep().Does(FighterFace(Normal)),
        },
        HeldRoll("wait for shield and show dialogue", Normal, {"TUTORIAL_7_1", "TUTORIAL_7_2"}),
        StepList{
            Roll().WithHand(3),  // the eighth: a crit that a shield blocks
            WaitForOpening(PanelType::CritAttack),
            TutorialStep().Numbered("tap on crit point").EndsOn("crit_attack_top").Holds(),
            WaitForResult(),
            WaitFrames(1),
            Message("TUTORIAL_7_3"),
            Message("TUTORIAL_7_4").Finally(HideMessage),
            WaitForClosing(PanelType::CritAttack),
            FighterSays("TUTORIAL_7_5", Happy2),
            GuildMasterAttack(),
            Roll().WithHand(3),  // the ninth: a new level
            WaitForClosing(PanelType::LevelUp),
            WaitUntil([] { return Trainings::AchievedGoal(TrainingId, true); }, Celebrate),
        },
        IsKestrow() ? StepList{TutorialStep().Blocking().Does(HideGoal)} : StepList(),
        StepList{LastSpeech(), HighlightTutorialTag("home_tab_button", "tap home button").WithFrame()},
    });
}

}  // namespace Velmora
