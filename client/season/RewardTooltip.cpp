/*
 * Keeps a row's reward overlay open or closed by the state of its switch. Opening reports the
 * row's place through the callback given to Setup.
 */
#include "client/season/RewardTooltip.h"

#include "client/shell/rewards/ShowItems.h"
#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<RewardTooltip> registered{{"Toggle", &RewardTooltip::Toggle}};

void RewardTooltip::Setup(int place, const ItemConfigs& rewards, Callback<int> onShowed) {
    // The exchange stores the new place and yields the old one: 3 to 4 closes the overlay, 3 to 3
    // doesn't.
    if (std::exchange(_place, place) != place) _switch->SetState(0);
    _onShowed = std::move(onShowed);
    ShowItems(*_rewards, rewards);
}

void RewardTooltip::Toggle() {
    const bool opens = _switch->State() != 1;
    _switch->SetState(opens);
    if (opens) _onShowed(_place);
}

void RewardTooltip::CloseUnless(int place) {
    if (place != _place) _switch->SetState(0);
}

}  // namespace Velmora
