#include "client/shell/stats/PlayerStatsBehaviour.h"

#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shell/players/UserAvatar.h"
#include "client/shell/stats/CurrencyAnimator.h"
#include "client/shop/ShopPanel.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "framework/ui/bars/ProgressBar.h"
#include "framework/ui/texts/GenericTimerBehaviour.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/model/Root.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/GameStates.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/rules/PlayerOffers.h"

#include <fmt/format.h>

namespace Velmora {
namespace {

const Registered<PlayerStatsBehaviour> registered{{"OnClickGems", &PlayerStatsBehaviour::OnClickGems},
                                                  {"OnClickEnergy", &PlayerStatsBehaviour::OnClickEnergy}};

}  // namespace

template <Stat Which>
void PlayerStatsBehaviour::AddCounter(Ref<CurrencyAnimator> animator, StatCounter::Write write) {
    StatCounter& counter = _counters.try_emplace(Which, Which, animator, std::move(write)).first->second;
    Listen<UpdateDelay<Which>>([&counter](const UpdateDelay<Which>& delay) { counter.Hold(delay.UpdateNumber); });
    Listen<UpdateExecute<Which>>(
        [&counter](const UpdateExecute<Which>& release) { counter.Release(release, release.AnimateCurrency); });
}

void PlayerStatsBehaviour::OnWake() {
    AddCounter<Stat::Energy>(_energyAnimator, [this](std::int64_t energy, const auto&) { WriteEnergy(energy); });
    AddCounter<Stat::Xp>(_xpAnimator, [this](std::int64_t, const PlayerDataDiff& change) { WriteXp(change); });
    AddCounter<Stat::Gems>(_gemsAnimator, [this](std::int64_t gems, const auto&) { _gems->SetText(gems); });
    AddCounter<Stat::Shields>(_shieldsAnimator, [this](std::int64_t shields, const auto&) {
        _shields->SetState(std::min(shields, _mostShields));
    });
    AddCounter<Stat::Level>(nullptr,
                            [this](std::int64_t level, const auto&) { _avatar->UpdateLevel(static_cast<int>(level)); });

    Listen<Bridge::Player>(&PlayerStatsBehaviour::OnPlayer);
    if (const auto data = GameServices::Data()) OnPlayer(data->Player);
    Listen<UpdateOffersEventData>(&PlayerStatsBehaviour::ShowPromotions);
    Listen<Bridge::Setup>([this] { WriteEnergy(_counters.at(Stat::Energy).Shown()); });
    // A restart closes the screens that would have released what they hold back.
    Listen<GameStateEventData>([this](const GameStateEventData& event) {
        if (event.Is<GameStateStartup>())
            for (auto& [stat, counter] : _counters) counter.ForgetChanges();
    });
    // After a reload, a new level's window releases the update that has told of the level again.
    Listen<RefreshDataEventData>([this] {
        const auto player = PlayerDataDiff::Create(GameServices::Data()->Player);
        _counters.at(Stat::Energy).CatchUp(player);
    });
}

void PlayerStatsBehaviour::OnEnable() { ShowPromotions(); }

void PlayerStatsBehaviour::OnClickGems() { ShopPanel::Show(ShopPanelScrollToGemsConfig{}); }

void PlayerStatsBehaviour::OnClickEnergy() { ShopPanel::Show(ShopPanelScrollToEnergyConfig{}); }

void PlayerStatsBehaviour::OnPlayer(const Bridge::Player& player) {
    if (!player.Present()) return;
    _avatar->Setup(player.Id.Value, {.Level = true});
    _name->SetText(player.Name.Value);
    if (_xpSafeTimer) ShowProtection(player.XpSaveTimestamp.Value);

    Services::Log().Info(fmt::format("getting player data update: {}", player.UpdateNumber()));
    const auto change = PlayerDataDiff::Create(player);
    for (const Stat stat : {Stat::Energy, Stat::Xp, Stat::Gems, Stat::Shields, Stat::Level})
        _counters.at(stat).OnPlayer(change);
}

void PlayerStatsBehaviour::ShowProtection(std::int64_t endTimestamp) {
    if (endTimestamp < GameServices::GetCurrentTimestamp())
        _xpSafeTimer->StopAndHideTimer();
    else
        _xpSafeTimer->SetTimer(GameServices::GetCurrentTimestamp, endTimestamp);
}

void PlayerStatsBehaviour::ShowPromotions() {
    const auto game = GameServices::Game();
    const auto energy = game ? game->PlayerOffers().EnergyOffers.GetPromoOffer() : nullptr;
    _energyBadgeSwitch->SetState(energy && energy->Product->IsPromo.Value);
    _gemsBadgeSwitch->SetState(game && game->PlayerOffers().GemOffers.IsPromoOfferAvailable());
}

void PlayerStatsBehaviour::WriteEnergy(std::int64_t energy) {
    _energy->SetText(energy, GameServices::Data()->Setup.EnergyLimit.Value);
}

void PlayerStatsBehaviour::WriteXp(const PlayerDataDiff& change) {
    const std::int64_t size = change.XpForNextLevel - change.XpForCurrentLevel;
    const std::int64_t reached = size == 0 ? 0 : change.XpFinal - change.XpForCurrentLevel;
    _xp->SetText(reached, size);
    _xpProgressBar->SetValue(size == 0 ? 0
                                       : static_cast<float>(static_cast<double>(reached) / static_cast<double>(size)));
}

}  // namespace Velmora
