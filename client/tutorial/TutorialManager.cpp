/*
 * Adds this game's cleanup, saving and step numbers to the framework's tutorial manager. Steps are
 * read through the game's own step type, and its SendToBI flag decides both what is counted and
 * what can be saved here. A stop runs the framework's part first, then resets what steps may have
 * left behind.
 */
#include "client/tutorial/TutorialManager.h"

#include "client/hero/portrait/HeroAvatarRenderer.h"
#include "client/shell/GameServices.h"
#include "client/tutorial/TutorialGuildMasterMessage.h"
#include "client/tutorial/TutorialStep.h"
#include "client/tutorial/TutorialUtils.h"
#include "engine/content/Registered.h"
#include "engine/scene/Time.h"
#include "framework/core/ServiceLocator.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/Gameplay.h"

#include <algorithm>

namespace Velmora {

static const Registered<TutorialManager> registered;

void TutorialManager::OnWake() {
    Tessane::TutorialManager::OnWake();
    if (Services::Initialized()) Services::Core()->AddService(this);
    Listen<StopTutorialEventData>(&TutorialManager::StopTutorial);
}

void TutorialManager::StopTutorial() {
    // A call that comes while a stop is in progress returns here, so the cleanup does not start
    // again inside itself.
    if (IsStopping()) return;
    Tessane::TutorialManager::StopTutorial();
    Time::SetScale(1);  // a roll may have been held
    GameServices::Rise(CoverEnabledEventData{.Type = CoverType::All, .Color = {0, 0, 0, 0}});
    TutorialUtils::ClearAll();
    GameServices::Rise(TutorialStoppedEventData{});
    if (const auto message = GameServices::TryGetService<TutorialGuildMasterMessage>()) message->Disable();
}

void TutorialManager::OnStepChanged() {
    Tessane::TutorialManager::OnStepChanged();
    const auto* step = dynamic_cast<const TutorialStep*>(CurrentStep());
    // The step constructor sets SaveEndpoint, so a numbered step is saved here unless RidesOn has
    // given it another request.
    if (!step || !step->SendToBI || step->SaveOnEndpoint != TutorialStep::SaveEndpoint) return;
    if (const auto game = GameServices::Game()) game->GameActions.SaveTutorialStep(step->RestoreState);
}

int TutorialManager::GetCurrentStepNo() const {
    if (!CurrentTutorial()) return -1;
    const TutorialSteps& steps = CurrentTutorial()->Steps();
    // With index 2 the first three steps are looked at, and if one of them is unnumbered the
    // result is 2. Index -1 gives 0, and the clamp keeps the range inside the list.
    const int begun = std::clamp(CurrentStepIndex + 1, 0, static_cast<int>(steps.size()));
    return static_cast<int>(std::count_if(steps.begin(), steps.begin() + begun, TutorialStep::IsNumbered));
}

void TutorialManager::GenerateHeroesImage(const std::vector<std::int64_t>& ids,
                                          const std::vector<AvatarEmotion>& emotions) {
    const auto portraits = GameServices::TryGetService<HeroAvatarRenderer>();
    if (!portraits) return;
    constexpr bool showMount = false;
    for (std::size_t i = 0; i < ids.size(); ++i)
        portraits->GetAvatar(ids[i], showMount, i < emotions.size() ? emotions[i] : AvatarEmotion::Normal,
                             [](Sprite) {});
}

}  // namespace Velmora
