#include "client/hero/editor/HeroBackpackBehaviour.h"
#include "client/shell/GameServices.h"
#include "client/shell/rewards/ItemAnimator.h"
#include "client/tutorial/steps/HomeScript.h"

namespace Velmora {

namespace {

using namespace Script;
using enum AvatarEmotion;
using GameServices::TryGetService;

constexpr std::uint64_t ChestKey = 153;

Bubble WithBackpack(std::string tag, AvatarEmotion emotion) {
    Bubble bubble = BubbleOf(std::move(tag), emotion);
    bubble.ShowBackpack = true;
    return bubble;
}

StepList Greeting() {
    Bubble welcome = WithBackpack("TUTORIAL_1_1", Happy2);
    welcome.Animate = true;
    welcome.OurHeroEmotionWhileAnimation = Tired;
    Bubble sniff = WithBackpack("", Surprised);
    sniff.Msg = "...";
    sniff.ShowSmell = true;
    Bubble dismay = WithBackpack("TUTORIAL_1_2", Surprised);
    dismay.OurHeroEmotion = Crying;
    return {Dialogue("dialogue 1", welcome).WithHand(), Dialogue("dialogue 2", sniff), Dialogue("dialogue 3", dismay),
            Dialogue("dialogue 4", WithBackpack("TUTORIAL_1_3", Happy2))};
}

TutorialStep AnimateItemFromGuildMaster() {
    return TutorialStep().Blocking().Holds([] { FlyToHeroTab(BubbleSender(), WelcomeItem); });
}

TutorialStep OpenHeroTab() { return OpenHeroTabWith(WithBackpack("TUTORIAL_1_4", Happy2)); }

void ShowWelcomeItem() {
    MarkAsNew(WelcomeItem);
    WhenShown(PanelType::Hero, [] {
        if (const auto backpack = TryGetService<HeroBackpackBehaviour>()) backpack->ChangeBackpackState(true);
    });
}

TutorialStep WearCosmetic() {
    const auto begin = [] {
        CoverOn();
        RemoveBubble();
    };
    return HighlightTutorialTag("hero_cosmetic_256", "tap on item")
        .Does([begin] { TutorialUtils::WaitForPanelOpened(PanelType::HeroEdit, begin); })
        .Finally(CoverClear);
}

// The player has just put on their first item.
TutorialStep LookAtHead() {
    return HighlightTutorialTag("hero_edit_head_tab_button", "tap head button")
        .InTheLight()
        .Does(CoverOn)
        .Finally(CoverClear);
}

TutorialStep ForceWeaponTab() {
    return TutorialStep().Holds([] {
        WhenShown(PanelType::HeroEdit, [] {
            if (Editor()) Editor()->MarkSelected({SkinType::Weapon});
        });
        ReleaseWhenShown(PanelType::HeroEdit);
    });
}

// Players may try things on for as long as they like.
TutorialStep CloseEditor() { return WaitForHeroEditPanelClose().Blocking(false).WithHand(15); }

TutorialStep AnimateFreeChests() {
    return TutorialStep().Blocking().Holds([] {
        if (const auto animator = TryGetService<ShopItemAnimator>())
            animator->Animate(BubbleSender(), ChestKey, TutorialUtils::UntilCleared(Release));
    });
}

}  // namespace

StepList InitialTutorial_Steps::ForVelmora() {
    return Joined({
        StepList{ShowMainPanel()},
        Greeting(),
        StepList{
            AnimateItemFromGuildMaster(),
            OpenHeroTab(),
            WaitForHeroPanel(3, "first hero screen", ShowWelcomeItem),
            HighlightTutorialTag("hero_edit_button", "tap edit button"),
            WearCosmetic(),
            LookAtHead().Restores(2).ReturnsTo("editor"),
            MessageInEditor("editor", "TUTORIAL_2_1").At("editor"),
            CloseEditor(),
            OpenMainPanel(3, "home before training 1"),
            Dialogue("dialogue before battle", AtOnce(BubbleOf("TUTORIAL_3_1", Normal))),
        },
        Training1_Steps::Get(),
        StepList{
            OpenHeroTab(),
            WaitForHeroPanel(5, "second hero screen", [] { MarkAsNew(FirstTrainingReward()); }),
            HighlightTutorialTag("hero_edit_button", "open hero edit panel"),
            ForceWeaponTab(),
            CloseEditor().ReturnsTo("home before training 2"),
            OpenMainPanel(5, "home before training 2"),
        },
        InitialTutorial_Steps::LaterTrainings(),
        StepList{ClaimBattleReward(HomeMessageReward::Skin, 2, ChestKey), AnimateFreeChests()},
        InitialTutorial_Steps::NameAndGuild(),
    });
}

}  // namespace Velmora
