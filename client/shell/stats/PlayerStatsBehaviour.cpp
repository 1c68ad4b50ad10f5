#include "client/shell/stats/PlayerStatsBehaviour.h"

#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shell/players/UserAvatar.h"
#include "client/shell/stats/CurrencyAnimator.h"
#include "client/shop/ShopPanel.h"
#include "engine/content/Registered.h"
#include "engine/motion/Tween.h"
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

constexpr int FallbackFrames = 10;
constexpr float CountSeconds = 1;

struct Reading {
    std::int64_t Final, Gain;
    bool IsCounted;  // the number runs to its value; the others jump
};

Reading Read(Stat stat, const PlayerDataDiff& diff) {
    switch (stat) {
        case Stat::Xp: return {diff.XpFinal, diff.XpDiff, false};
        case Stat::Energy: return {diff.EnergyFinal, diff.EnergyDiff, true};
        case Stat::Gems: return {diff.GemsFinal, diff.GemsDiff, true};
        case Stat::Shields: return {diff.ShieldsFinal, diff.ShieldsDiff, false};
        case Stat::Level: break;
    }
    return {diff.Level, 0, false};
}

void Log(std::string_view text) { Services::Log().Info(text); }

}  // namespace

template <Stat... Each>
void PlayerStatsBehaviour::ListenToScreens() {
    (Listen<UpdateDelay<Each>>([this](const UpdateDelay<Each>& delay) { Hold(Each, delay.UpdateNumber); }), ...);
    (Listen<UpdateExecute<Each>>(
         [this](const UpdateExecute<Each>& release) { Release(Each, release, release.AnimateCurrency); }),
     ...);
}

void PlayerStatsBehaviour::OnWake() {
    Listen<Bridge::Player>(&PlayerStatsBehaviour::OnPlayer);
    if (const auto data = GameServices::Data()) OnPlayer(data->Player);
    ListenToScreens<Stat::Energy, Stat::Xp, Stat::Gems, Stat::Shields, Stat::Level>();
    Listen<UpdateOffersEventData>(&PlayerStatsBehaviour::ShowPromotions);
    Listen<Bridge::Setup>([this] { Write(Stat::Energy, _counters[Stat::Energy].Shown); });
    Listen<GameStateEventData>([this](const GameStateEventData& event) {
        if (event.Is<GameStateStartup>()) ForgetChanges();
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

    Log(fmt::format("getting player data update: {}", player.UpdateNumber()));
    const auto diff = PlayerDataDiff::Create(player);
    for (const Stat stat : {Stat::Energy, Stat::Xp, Stat::Gems, Stat::Shields, Stat::Level}) {
        const Counter& counter = _counters[stat];
        const std::int64_t value = Read(stat, diff).Final;
        // Energy that is held back stays so until it changes again. The others catch up with any later update.
        if (value != counter.Recorded || (stat != Stat::Energy && value != counter.Shown)) Record(stat, diff);
    }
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

void PlayerStatsBehaviour::Record(Stat stat, const PlayerDataDiff& diff) {
    Log(fmt::format("will update player stat: {}", NameOf(stat)));
    _counters[stat].Recorded = Read(stat, diff).Final;
    const UpdateKey key{diff.UpdateNumber, stat};
    Change& change = _statsChanges[key];
    change.Diff = diff;
    change.Order = ++_changesCount;
    if (_waitForUpdates.contains(key)) return;

    Run(change.Fallback, AfterFrames(FallbackFrames, [this, stat, change = Change{diff, change.Order, {}}] {
            Log(fmt::format("updating player data after delay, type: {}", NameOf(stat)));
            if (LetThrough(stat, change)) ShowDue(stat, CountSeconds);
        }));
}

// A restart closes the screens that would have released them. The next login then counts as a change of every stat.
void PlayerStatsBehaviour::ForgetChanges() {
    _statsChanges.clear();
    _waitForUpdates.clear();
    for (auto& [stat, counter] : _counters) counter.Recorded = -1;
}

void PlayerStatsBehaviour::Hold(Stat stat, int updateNumber) {
    if (updateNumber == 0 || _counters[stat].Shown < 0) return;  // the bar has no number yet that it could keep
    Log(fmt::format("top stats: wait for update number: {} type: {}", updateNumber, NameOf(stat)));
    const UpdateKey key{updateNumber, stat};
    _waitForUpdates.insert(key);
    if (const auto found = _statsChanges.find(key); found != _statsChanges.end()) found->second.Fallback.Stop();
}

void PlayerStatsBehaviour::Release(Stat stat, const DataUpdateExecute& release, bool flies) {
    const UpdateKey key{release.UpdateNumber, stat};
    _waitForUpdates.erase(key);
    const auto taken = _statsChanges.extract(key);
    if (!taken) return;

    const bool isNewest = LetThrough(stat, taken.mapped());
    const std::int64_t gain = Read(stat, taken.mapped().Diff).Gain;
    if (flies && gain != 0) {
        // It shows whatever is due by then, since this fly-in may take the place of a newer change's.
        const auto onCollect = Late([this, stat](float seconds) { ShowDue(stat, seconds); });
        if (!_counters[stat].Animator->Animate(release.AnimationStart, onCollect, gain)) ShowDue(stat, 0);
    } else if (isNewest) {
        ShowDue(stat, flies ? 0 : CountSeconds);
    }
}

bool PlayerStatsBehaviour::LetThrough(Stat stat, const Change& change) {
    Counter& counter = _counters[stat];
    if (change.Order < counter.NewestOrder) return false;
    counter.NewestOrder = change.Order;
    counter.Due = change.Diff;
    return true;
}

void PlayerStatsBehaviour::ShowDue(Stat stat, float countSeconds) {
    Counter& counter = _counters[stat];
    const auto diff = std::exchange(counter.Due, std::nullopt);
    if (!diff) return;
    if (stat == Stat::Xp) WriteXp(*diff);

    const Reading reading = Read(stat, *diff);
    const auto step = [this, stat, from = static_cast<double>(counter.Shown), to = reading.Final](float share) {
        Write(stat, share == 1 ? to : static_cast<std::int64_t>(Lerp(from, static_cast<double>(to), share)));
    };
    Run(counter.Count, Tween(reading.IsCounted ? countSeconds : 0, step, EasingType::Linear));
}

void PlayerStatsBehaviour::Write(Stat stat, std::int64_t value) {
    _counters[stat].Shown = value;
    const std::int64_t number = std::max<std::int64_t>(value, 0);  // the first count starts from "nothing shown"
    if (stat == Stat::Energy && _energy) _energy->SetText(number, GameServices::Data()->Setup.EnergyLimit.Value);
    if (stat == Stat::Gems && _gems) _gems->SetText(number);
    if (stat == Stat::Shields) _shields->SetState(std::min(number, _mostShields));
    if (stat == Stat::Level) _avatar->UpdateLevel(static_cast<int>(number));
}

void PlayerStatsBehaviour::WriteXp(const PlayerDataDiff& diff) {
    const std::int64_t size = diff.XpForNextLevel - diff.XpForCurrentLevel;
    const std::int64_t reached = size == 0 ? 0 : diff.XpFinal - diff.XpForCurrentLevel;
    if (_xp) _xp->SetText(reached, size);
    if (_xpProgressBar)
        _xpProgressBar->SetValue(
            size == 0 ? 0 : static_cast<float>(static_cast<double>(reached) / static_cast<double>(size)));
}

}  // namespace Velmora
