#include "client/battle/preview/BattleLineHeroSlot.h"

#include "client/hero/portrait/HeroAvatar.h"
#include "client/shell/GameServices.h"
#include "client/shell/players/UserAvatar.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<BattleLineHeroSlot> registered;

void BattleLineHeroSlot::Setup(const Bridge::FighterLog* fighter, AvatarEmotion emotion) {
    const std::int64_t id = fighter ? fighter->Id.Value : 0;
    _heroAvatar->Setup(id, fighter ? fighter->Name() : "", emotion);
    _userAvatar->Setup(id, {.Online = true, .CountryFlag = true});
    _isMeSwitch->SetState(id == GameServices::Data()->Player.Id.Value);
    Object().SetActive(id != 0);
}

}  // namespace Velmora
