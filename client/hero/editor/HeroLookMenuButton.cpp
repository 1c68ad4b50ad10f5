/*
 * Draws a tab's badge by asking the inventory afresh on enabling and after each event that can
 * change the answer, so no state of its own can go stale.
 */
#include "client/hero/editor/HeroLookMenuButton.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/rules/PlayerInventory.h"

namespace Velmora {

static const Registered<HeroLookMenuButton> registered;

void HeroLookMenuButton::OnEnable() {
    Listen<SeenSkinsEventData>(&HeroLookMenuButton::RefreshBadge);
    Listen<Bridge::SkinsInventory>(&HeroLookMenuButton::RefreshBadge);
    // The player's gender is part of the question, so a change of the player counts too.
    Listen<Bridge::Player>(&HeroLookMenuButton::RefreshBadge);
    RefreshBadge();
}

void HeroLookMenuButton::RefreshBadge() {
    const PlayerGender gender = GameServices::Data()->Player.Gender();
    _badge->SetState(GameServices::Game()->PlayerInventory().IsSomethingNew(_elements, gender));
}

}  // namespace Velmora
