#include "client/guild/search/ChooseGuildPanelV2.h"
#include "client/hero/editor/HeroBackpackBehaviour.h"
#include "client/shell/GameServices.h"
#include "client/shell/rewards/ItemAnimator.h"
#include "client/tutorial/InitialTutorial_ServerData.h"
#include "client/tutorial/steps/HomeScript.h"
#include "client/tutorial/training/Trainings.h"
#include "engine/input/Input.h"
#include "framework/ui/ILocalization.h"
#include "game/model/Root.h"

namespace Velmora {

namespace {

using namespace Script;
using enum AvatarEmotion;
using GameServices::TryGetService;

constexpr std::uint64_t WelcomeItem = 256, ChestKey = 153;
constexpr double HesitationSeconds = 20;
constexpr int BeyondTheEnd = 999;  // as the saved step, it completes the tutorial

// ---- At home

// Of the greeting: he has only just arrived.
Bubble WithBackpack(Bubble bubble) {
    bubble.ShowBackpack = true;
    bubble.ShowOurHero = !IsKestrow();
    return bubble;
}

// The first one after a training, which a restart returns to.
TutorialStep DialogueBackHome(std::string name, Bubble bubble, Action first = {}) {
    bubble.ShowTapToContinue = true;
    return WaitForDialogue(std::move(name)).Does(std::move(first)).Does([bubble] {
        ShowAndThen(PanelType::Main, [bubble] { ShowBubble(bubble); });
    });
}

StepList Greeting() {
    Bubble welcome = WithBackpack(BubbleOf("TUTORIAL_1_1", Happy2));
    welcome.OurHeroEmotionWhileAnimation = Tired;
    Bubble dismay = WithBackpack(BubbleOf("TUTORIAL_1_2", Surprised));
    if (IsKestrow())
        return {Dialogue("dialogue 1", welcome).WithHand(), Dialogue("dialogue 2", dismay),
                Dialogue("dialogue 3", WithBackpack(BubbleOf("TUTORIAL_1_3", Normal)))};

    welcome.Animate = true;
    Bubble sniff = WithBackpack(BubbleOf("", Surprised));
    sniff.Msg = "...";
    sniff.ShowSmell = true;
    dismay.OurHeroEmotion = Crying;
    return {Dialogue("dialogue 1", welcome).WithHand(), Dialogue("dialogue 2", sniff), Dialogue("dialogue 3", dismay),
            Dialogue("dialogue 4", WithBackpack(BubbleOf("TUTORIAL_1_3", Happy2))),
            TutorialStep().Blocking().Holds([] { FlyToHeroTab(BubbleSender(), WelcomeItem); })};
}

// ---- The hero and his editor

TutorialStep OpenHeroTab() {
    const Bubble bubble = WithBackpack(IsKestrow() ? AtOnce(BubbleOf("", Happy2)) : BubbleOf("TUTORIAL_1_4", Happy2));
    return HighlightTutorialTag("hero_tab_button", "open hero tab")
        .WithFrame()
        .Does(CoverOn)
        .Does([bubble] { ShowBubble(bubble); })
        .Finally(CoverOff);
}

void ShowBackpack() {
    if (const auto backpack = TryGetService<HeroBackpackBehaviour>()) backpack->ChangeBackpackState(true);
}

TutorialStep WearCosmetic() {
    const auto begin = [] {
        CoverOn();
        RemoveBubble();
    };
    if (!IsKestrow())
        return HighlightTutorialTag("hero_cosmetic_256", "tap on item")
            .Does([begin] { TutorialUtils::WaitForPanelOpened(PanelType::HeroEdit, begin); })
            .Finally(CoverClear);
    TutorialStep anyItem = TutorialStep().Numbered("tap on item").Blocking().EndsOn("hero_cosmetic");
    anyItem.ShowMarkerDelay = 15;
    return anyItem.Holds(begin).Finally(CoverClear);
}

TutorialStep InTheDark(TutorialStep step) { return step.Does(CoverOn).Finally(CoverOff); }

// In Velmora he may try things on for as long as he likes.
TutorialStep WaitForHeroEditPanelClose(std::optional<int> returnToStep) {
    TutorialStep step =
        HighlightTutorialTag("hero_edit_close", "wait for hero edit panel close").ReturnsTo(returnToStep);
    return IsKestrow() ? InTheDark(step.WithHand(3)) : step.Blocking(false).WithHand(15);
}

TutorialStep ForceWeaponTab() {
    return TutorialStep().Holds([] {
        WhenShown(PanelType::HeroEdit, [] {
            if (Editor()) Editor()->MarkSelected({SkinType::Weapon});
        });
        ReleaseWhenShown(PanelType::HeroEdit);
    });
}

void AddFirstVisitToEditor(StepList& steps) {
    steps.push_back(OpenHeroTab());
    const int heroScreen = CountOf(steps);
    steps.push_back(WaitForHeroPanel(3, heroScreen, [] {
        MarkAsNew(WelcomeItem);
        if (!IsKestrow()) WhenShown(PanelType::Hero, ShowBackpack);
    }));
    steps.push_back(HighlightTutorialTag("hero_edit_button", "tap edit button"));
    if (IsKestrow()) {
        Append(steps, {MessageInEditor(heroScreen, "TUTORIAL_2_1"), WearCosmetic(),
                       MessageInEditor(heroScreen, "TUTORIAL_2_2")});
    } else {
        steps.push_back(WearCosmetic());
        const int message = CountOf(steps) + 1;
        Append(steps,
               {HighlightTutorialTag("hero_edit_head_tab_button", "tap head button").Restores(2).ReturnsTo(message),
                MessageInEditor(message, "TUTORIAL_2_1")});
    }
    steps.push_back(WaitForHeroEditPanelClose({}));
    steps.push_back(OpenMainPanel(3, CountOf(steps)));
}

void AddSecondVisitToEditor(StepList& steps) {
    steps.push_back(OpenHeroTab());
    steps.push_back(WaitForHeroPanel(5, CountOf(steps), [] { MarkAsNew(FirstTrainingReward()); }));
    steps.push_back(HighlightTutorialTag("hero_edit_button", "open hero edit panel"));
    if (IsKestrow()) {
        TutorialStep waitForEditor =
            TutorialStep().Blocking().WithHand().Holds([] { ReleaseWhenShown(PanelType::HeroEdit); });
        waitForEditor.Name = "wait for hero edit";
        Append(steps, {waitForEditor, InTheDark(HighlightTutorialTag("hero_edit_skins_button", "open skin drawer")),
                       InTheDark(HighlightTutorialTag("hero_skin_1", "wear new skin")),
                       HighlightTutorialTag("hero_save_skin", "save selected skin")});
    } else {
        steps.push_back(ForceWeaponTab());
    }
    const int home = CountOf(steps) + 1;
    Append(steps, {WaitForHeroEditPanelClose(home), OpenMainPanel(5, home)});
}

// ---- After the skirmish

// The server gives it when it hears of the last of these speeches.
TutorialStep ClaimBattleReward() {
    Bubble gift = AtOnce(BubbleOf("TUTORIAL_11_GIFT", Happy2));
    gift.ShowDialogueButton = false;
    gift.ShowClaimButton = true;
    gift.RewardType = IsKestrow() ? HomeMessageReward::Energy : HomeMessageReward::Skin;
    gift.RewardAmount = IsKestrow() ? 10 : 2;
    gift.SkinId = IsKestrow() ? 0 : ChestKey;
    return HighlightTutorialTag("message_claim_button", "claim skirmish reward").Does([gift] { ShowBubble(gift); });
}

TutorialStep AnimateFreeChests() {
    return TutorialStep().Blocking().Holds([] {
        if (const auto animator = TryGetService<ShopItemAnimator>())
            animator->Animate(BubbleSender(), ChestKey, TutorialUtils::UntilCleared(Release));
    });
}

// The covers stay on from here to the end. After a restart nothing has switched them on, and none hears of it before
// its screen has been there.
void KeepHimFromLeaving() { WhenShown(PanelType::Main, FullCoverClear); }

StepList Farewell() {
    StepList steps{
        DialogueBackHome("dialogue after skirmish", AtOnce(BubbleOf("TUTORIAL_11_1", Happy2)),
                         [] { Trainings::FinishBattle(InitialTutorial_ServerData::BattleId); })
            .Does(KeepHimFromLeaving),
        Dialogue("dialogue 2 after skirmish", AtOnce(BubbleOf("TUTORIAL_11_2", Happy2))),
        Dialogue("dialogue 3 after skirmish", BubbleOf("TUTORIAL_11_3", Happy2)),
        ClaimBattleReward(),
    };
    if (!IsKestrow()) steps.push_back(AnimateFreeChests());
    steps.push_back(Dialogue("dialogue 4 after skirmish", BubbleOf("TUTORIAL_11_4", Normal)).Finally(RemoveBubble));
    return steps;
}

// ---- A name and a guild

Ref<ChooseGuildPanelV2> GuildList() {
    return PanelsManager::GetShowedPanel<ChooseGuildPanelV2>(PanelType::ChooseGuildPanelV2);
}

TutorialStep ShowChangePlayerNamePopup() {
    return WaitForClosing(PanelType::ChangePlayerName)
        .Numbered("name changed")
        .RidesOn("player/changename")
        .ReturnsTo(BeyondTheEnd)
        .Does([] { PanelsManager::ShowWithoutFail(PanelType::ChangePlayerName); });
}

TutorialStep ChooseGuild() {
    return TutorialStep().Numbered("show choose guild panel").Does([] {
        PanelsManager::ShowWithoutFail(PanelType::ChooseGuildPanelV2, GuildSearchPanel::Config{.ShowBottom = true});
    });
}

void CallByName() {
    const ILocalization* texts = FindLocalization();
    ShowMessage({.Msg = texts ? texts->Translate("TUTORIAL_12_1", GameServices::Data()->Player.Name.Value) : "",
                 .GuildMasterEmotion = Happy2});
}

TutorialStep ShowGuildSlotTooltips() {
    const auto explain = [] {
        const auto list = GuildList();
        const auto isReady = [list] { return !list || !list->WaitForSetup(); };
        TutorialUtils::WaitUntil(isReady, [list] {
            if (!list || !list->ShowGuildSlotTooltipsLegend()) Release();
        });
    };
    return HighlightTutorialTag("guild_slot_tooltips_close", "show guild slot tooltips")
        .WithHand(10)
        .Does(explain)
        .Finally([] {
            if (GuildList()) GuildList()->DisableGuildSlotTooltipsLegend();
        });
}

void Remind() {
    ShowMessage(
        {.Tag = "TUTORIAL_12_3", .ShowDialogueButton = false, .ShowCloseButton = true, .GuildMasterEmotion = Happy});
}

TutorialStep JoinedTheGuild() {
    const auto hesitates = [] {
        return IsInFront(PanelType::ChooseGuildPanelV2) && Input::Current().IdleSeconds() >= HesitationSeconds;
    };
    return TutorialStep()
        .Numbered("joined the guild")
        .RidesOn("guild/join")
        .EndsOn("guild_slot_join")
        .Holds([hesitates] { TutorialUtils::WaitUntil(hesitates, Remind); })
        .Finally(HideMessage);
}

}  // namespace

StepList InitialTutorial_Steps::Get() {
    StepList steps{ShowMainPanel()};
    Append(steps, Greeting());
    AddFirstVisitToEditor(steps);
    if (!IsKestrow()) steps.push_back(Dialogue("dialogue before battle", AtOnce(BubbleOf("TUTORIAL_3_1", Normal))));
    Append(steps, Training1_Steps::Get(CountOf(steps)));

    AddSecondVisitToEditor(steps);
    Append(steps, {Dialogue("dialogue 1 before training 2", BubbleOf("TUTORIAL_5_1", Normal)),
                   Dialogue("dialogue 2 before training 2", BubbleOf("TUTORIAL_5_2", Normal))});
    Append(steps, Training2_Steps::Get(CountOf(steps)));

    // The server knows the last two by the same name.
    Append(steps, {DialogueBackHome("dialogue 1 before skirmish", BubbleOf("TUTORIAL_8_1", Scared)).Restores(8),
                   Dialogue("dialogue 2 before skirmish", BubbleOf("TUTORIAL_8_2", Scared)),
                   Dialogue("dialogue 2 before skirmish", BubbleOf("TUTORIAL_8_3", Normal))});
    Append(steps, Training3_Steps::Get(CountOf(steps)));

    Append(steps, Farewell());
    Append(steps,
           {ShowChangePlayerNamePopup(), ChooseGuild(), WaitForMessage().Numbered("gm message 1").Does(CallByName),
            Message("TUTORIAL_12_2", Happy).Numbered("gm message 2").Finally(HideMessage), ShowGuildSlotTooltips(),
            JoinedTheGuild()});
    return steps;
}

}  // namespace Velmora
