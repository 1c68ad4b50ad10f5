#include "client/battle/scene/BattleHero.h"

#include "client/hero/figure/HeroOffScreenDisabler.h"
#include "client/shell/GameServices.h"
#include "client/shell/players/HeroLooks.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<BattleHero> registered;

void BattleHero::Setup(const BattleData::Fighter* fighter, int position, AvatarEmotion emotion) {
    std::optional<PlayerGender> gender;
    if (fighter) gender = GameServices::GetService<HeroLooks>()->GetSkin(fighter->Id).GetGender();
    // Telling it switches the figure off, and each score on the line would cut everybody's movement short.
    if (std::exchange(_gender, gender) != gender && _offScreenDisabler) _offScreenDisabler->SetGender(gender);
    _isPlayerHeroSwitch->SetState(fighter && fighter->Id == GameServices::Data()->Player.Id.Value);

    if (_offScreenDisabler && !fighter) _offScreenDisabler->ForceDisable();
    _heroAnimator->Setup(fighter, position, emotion);
    if (_offScreenDisabler && fighter) _offScreenDisabler->ClearForced();
}

}  // namespace Velmora
