#include "client/tutorial/steps/Script.h"

#include "client/battle/messages/HomeMessages.h"
#include "client/shell/GameServices.h"
#include "client/shell/rewards/ItemAnimator.h"
#include "client/tutorial/TutorialManager.h"
#include "client/tutorial/training/TrainingsDataInitializer.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/rules/PlayerInventory.h"

namespace Velmora::Script {

using GameServices::Rise;
using GameServices::TryGetService;

bool IsKestrow() { return GameServices::GameName() == GameCodeName::Kestrow; }

void Release() { GameServices::TutorialManager()->SetShouldWait(false); }

// ---- Taps and waits

TutorialStep HighlightTutorialTag(std::string tag, std::string name) {
    return TutorialStep().Numbered(std::move(name)).Blocking().EndsOn(std::move(tag)).WithHand().Holds();
}

TutorialStep WaitSeconds(float seconds) {
    return TutorialStep().Blocking().Holds([seconds] { TutorialUtils::WaitSeconds(seconds, Release); });
}

TutorialStep WaitFrames(int frames) {
    return TutorialStep().Blocking().Holds([frames] { TutorialUtils::WaitFrames(frames, Release); });
}

TutorialStep WaitForOpening(PanelType type) {
    return TutorialStep().Holds([type] { TutorialUtils::WaitForPanelOpened(type, Release); });
}

TutorialStep WaitForClosing(PanelType type) {
    return TutorialStep().Holds([type] { TutorialUtils::WaitForPanelClosed(type, Release); });
}

// ---- Screens

bool IsShown(PanelType type) { return static_cast<bool>(PanelsManager::GetShowedPanel(type)); }

bool IsInFront(PanelType type) {
    const auto panels = TryGetService<PanelsManager>();
    const std::vector<PanelType> stack = panels ? panels->BackStack() : std::vector<PanelType>();
    return stack.empty() || (stack.back() == type && !panels->IsLoadingPanel());
}

void WhenShown(PanelType type, Action action) {
    if (IsShown(type))
        action();
    else
        TutorialUtils::WaitForPanelOpened(type, std::move(action));
}

void ShowAndThen(PanelType type, Action action) {
    if (IsShown(type)) return action();
    TutorialUtils::WaitForPanelOpened(type, std::move(action));
    PanelsManager::ShowWithoutFail(type);
}

void ReleaseWhenShown(PanelType type) {
    if (IsShown(type))
        TutorialUtils::WaitFrames(1, Release);
    else
        TutorialUtils::WaitForPanelOpened(type, Release);
}

// ---- Covers

void CoverOn() { Rise(CoverEnabledEventData{CoverType::UI, true, {0, 0, 0, 0.5f}, false}); }
void CoverOff() { Rise(CoverEnabledEventData{CoverType::UI, false, {0, 0, 0, 0}, false}); }
void CoverClear() { Rise(CoverEnabledEventData{CoverType::UI, true, {0, 0, 0, 0}, false}); }
void FullCoverDark() { Rise(CoverEnabledEventData{CoverType::All, true, {0, 0, 0, 0.55f}, true}); }
void FullCoverClear() { Rise(CoverEnabledEventData{CoverType::All, true, {0, 0, 0, 0}, true}); }
void BarsDark() {
    Rise(CoverEnabledEventData{CoverType::InputBlock, true, {0, 0, 0, 0.55f}, true});
    Rise(CoverEnabledEventData{CoverType::UI, true, {0, 0, 0, 0}, true});
}
void FullCoverOff() { Rise(CoverEnabledEventData{CoverType::All, false, {0, 0, 0, 0}, false}); }

// ---- The guild master

Bubble BubbleOf(std::string tag, AvatarEmotion emotion) {
    Bubble bubble;
    bubble.Priority = 99;
    bubble.Tag = std::move(tag);
    bubble.GuildMasterEmotion = emotion;
    bubble.ShowGuildMaster = bubble.AnimateText = bubble.ShowDialogueButton = true;
    return bubble;
}

void ShowBubble(const Bubble& bubble) {
    if (const auto bubbles = TryGetService<HomeMessages>())
        bubbles->AddOrUpdate(HomeMessages::TutorialKey, std::make_shared<Bubble>(bubble));
}

void RemoveBubble() {
    if (const auto bubbles = TryGetService<HomeMessages>()) bubbles->RemoveKey(HomeMessages::TutorialKey);
}

void ShowMessage(TutorialGuildMasterMessageConfig message) {
    message.ShowDark = true;
    if (const auto view = TryGetService<TutorialGuildMasterMessage>()) view->Show(message);
}

void HideMessage() {
    if (const auto view = TryGetService<TutorialGuildMasterMessage>()) view->Disable();
}

TutorialStep WaitForMessage() {
    return TutorialStep().Blocking().EndsOn("tutorial_guild_master_message").WithHand(ReadingSeconds).Holds();
}

TutorialStep Message(std::string tag, AvatarEmotion emotion) {
    return WaitForMessage().Does([tag, emotion] { ShowMessage({.Tag = tag, .GuildMasterEmotion = emotion}); });
}

// ---- Items

std::uint64_t FirstTrainingReward() { return IsKestrow() ? DrevikTrainingsDataInitializer::NewCharacter() : 155; }

void MarkAsNew(std::uint64_t item) {
    if (const auto game = GameServices::Game()) game->PlayerInventory().MarkAsNew(item);
}

void FlyToHeroTab(Vector2 start, std::uint64_t item) {
    const auto arrive = [item] {
        MarkAsNew(item);
        Release();
    };
    if (const auto animator = TryGetService<HeroItemAnimator>())
        animator->Animate(start, item, TutorialUtils::UntilCleared(arrive));
}

}  // namespace Velmora::Script
