#include "client/battle/boss/BossEventRewardPanel.h"

#include "client/battle/boss/BossEventRules.h"
#include "client/shell/GameServices.h"
#include "client/shell/rewards/ShowItems.h"
#include "client/shell/stats/FlyIn.h"
#include "engine/content/Registered.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

static const Registered<BossEventRewardPanel> registered{{"Claim", &BossEventRewardPanel::Claim}};

void BossEventRewardPanel::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    const Config own = config.As<Config>();
    const auto& gift = own.Gift;
    _giftId = gift ? gift->Id : 0;
    _onClose = own.OnClose;

    _rank->SetText(gift && gift->Rank.Present() ? std::to_string(gift->Rank.Value) : "");
    if (gift)
        _score->SetText(gift->Score1.Value);
    else
        _score->SetText("");
    const BossEventEntry event = FindBossEvent(*GameServices::Data(), gift ? gift->StaticEventId.Value : 0);
    _background->LoadAssetAsync(event->CritBackgroundAssetId.Value);
    _name->Setup(event->NameTag.Value);
    _name->SetText();

    const ItemConfigs items = gift ? gift->GetRewardItems() : ItemConfigs();
    ShowItems(*_rewards, items);
    _hasRewards->SetState(!items.empty());
}

void BossEventRewardPanel::OnEnable() {
    GamePanel::OnEnable();
    _myHero->SetupEmotion(_emotion);
}

void BossEventRewardPanel::Claim() {
    GameServices::Game()->GuildActions.CollectGift(_giftId, FlyIn::OnSuccess(_rewards->Object().WorldPosition()));
    ForceClose([onClose = std::exchange(_onClose, {})] { onClose(); });
}

}  // namespace Velmora
