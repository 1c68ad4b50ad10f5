/*
 * Looks up what a place means in its division and shows it as a switch state. The DivisionChange
 * value is the state's number, so reordering that enum changes the picture.
 */
#include "client/season/league/DivisionChangeIcon.h"

#include "client/season/league/LeagueRules.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<DivisionChangeIcon> registered;

void DivisionChangeIcon::Setup(int division, int place) {
    _switch->SetState(DivisionChangeOf(GameServices::Data()->Setup.DivisionPromotionSetup, division, place));
}

}  // namespace Velmora
