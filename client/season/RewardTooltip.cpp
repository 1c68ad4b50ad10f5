#include "client/season/RewardTooltip.h"

#include "client/shell/rewards/ShowItems.h"
#include "engine/content/Registered.h"
#include "framework/ui/lists/Slots.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

static const Registered<RewardTooltip> registered{{"Toggle", &RewardTooltip::Toggle}};

void RewardTooltip::Setup(int place, const ItemConfigs& rewards, bool isOpen, Callback<int> onShowed) {
    _place = place;
    _onShowed = std::move(onShowed);
    _switch->SetState(isOpen);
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
