#include "client/battle/line/AnimatedScoringUser.h"

#include "client/shell/GameServices.h"
#include "client/shell/players/UserAvatar.h"
#include "engine/content/Registered.h"
#include "engine/motion/TweenAnimation.h"
#include "framework/ui/ITutorialState.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<AnimatedScoringUser> registered;

void AnimatedScoringUser::Setup(std::int64_t userId, std::int64_t score) {
    Object().SetActive(true);
    _userId = userId;
    _score->SetText(score);
    _avatar->Setup(userId);
    UpdateName();
    Run(_showing, AfterFrames(1, [this] { Play(_showAnimations); }));
}

void AnimatedScoringUser::OnEnable() { Listen<Bridge::BattleLog>(&AnimatedScoringUser::UpdateName); }

void AnimatedScoringUser::OnDisable() { Object().Destroy(); }

void AnimatedScoringUser::UpdateName() {
    const Bridge::Root& data = *GameServices::Data();
    const auto fighter = data.BattleLog.GetAnyBattleFighter(_userId);
    _playerName->Object().SetActive(fighter || IsAnyTutorialActive());
    if (fighter) return _playerName->SetText(fighter->Name());
    const auto member = data.Guilds.FindGuildMember(_userId);
    _playerName->SetText(member ? member->Name() : "");
}

void AnimatedScoringUser::HideSlot() { Run(_showing, Hide()); }

Routine AnimatedScoringUser::Hide() {
    Play(_hideAnimations);
    co_await Until(
        [this] { return std::ranges::none_of(_hideAnimations, [](auto& one) { return one->IsPlaying(); }); });
    co_await Frames(1);
    Object().SetActive(false);
}

void AnimatedScoringUser::Play(const Animations& animations) {
    for (const Animations* set : {&_showAnimations, &_hideAnimations})
        for (const auto& animation : *set) animation->Stop();
    for (const auto& animation : animations) animation->Restart();
}

}  // namespace Velmora
