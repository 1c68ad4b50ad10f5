#include "client/battle/roll/EnergyOfferRules.h"

#include "engine/base/Chance.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/ITutorialState.h"
#include "game/model/Root.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/runtime/LocalDataManager.h"
#include "game/runtime/rules/Offer.h"

#include <algorithm>
#include <fmt/format.h>
#include <numeric>

namespace Velmora {

namespace {

constexpr std::int64_t SecondsPerCooldownUnit = 60;  // although the server's setting speaks of hours

void Log(std::string_view text) { Services::Log().Info(text); }

bool CannotPay(const Bridge::Player& player, const Bridge::StaticShopProduct& product) {
    return player.Gems.Present() && product.GemsPrice.Present() && player.Gems.Value < product.GemsPrice.Value;
}

// The two special chances take part in the walk, but not in the sum.
bool Draw(int chance, std::vector<int> chances, int fewGemsChance, int forceChance) {
    const std::int64_t total = std::accumulate(chances.begin(), chances.end(), std::int64_t{0});
    chances.insert(chances.end(), {fewGemsChance, forceChance});
    std::ranges::sort(chances);

    auto rest = static_cast<std::int64_t>(Chance::Below(static_cast<std::size_t>(std::max<std::int64_t>(total, 0))));
    for (const int each : chances) {
        rest -= each;
        if (each == chance && rest < chance) return true;
    }
    return false;
}

}  // namespace

bool ShouldShowRateUsPopup(const Bridge::Root& data, const LocalDataManager& local,
                           std::optional<std::int64_t> battleId, std::int64_t now) {
    const Bridge::StaticGameSettings& settings = data.StaticGameSettings;
    const Bridge::Player& player = data.Player;
    if (settings.Present() && !settings.RateUsPopupEnabled.Value) return false;
    if (IsAnyTutorialActive() || player.GameWasRated.Value) return false;
    if (player.Level.Present() && player.Level.Value < settings.RateUsRequiredLevel.Value) return false;
    if (now < local.NextRateUsPopupTs.Get() || !battleId) return false;
    if (const auto battle = data.BattleLog.GetBattle(*battleId);
        battle && battle->Actions().IsSkirmishModeActive(battle->LinesCount.Value - 1, now))
        return false;
    return local.RateUsPopupShownCount.Get() <= settings.RateUsMaxRepeats.Value;
}

bool ShouldShowSeasonPassPopup(const Bridge::Root& data, const LocalDataManager& local, const ShopProduct& offer,
                               int reachedTiers, std::int64_t now) {
    const Bridge::StaticGameSettings& settings = data.StaticGameSettings;
    if (settings.Present() && !settings.ShowSeasonPassNoEnergyPanel.Value) return false;
    if (data.Player.SeasonPassData.IsPremiumActive(now)) {
        Log("premium is active, dont show season pass popup");
        return false;
    }
    if (const std::int64_t cooldown = local.SeasonPassNoEnergyPopupCooldownTs.Get(); cooldown > 0 && now < cooldown) {
        Log(fmt::format("cooldown: {}, current: {}", cooldown, now));
        return false;
    }
    Log(fmt::format("reached premium tiers with energy count: {}", reachedTiers));

    std::vector<int> chances = settings.SeasonPassNoEnergyChances().value_or(std::vector<int>());
    if (chances.empty()) chances = {0};
    int chance = reachedTiers < std::ssize(chances) ? chances[reachedTiers] : chances.back();

    const int fewGemsChance = settings.SeasonPassNoEnergyFewGemsChance.Value;
    if (offer.Product->IsPromo.Value && reachedTiers > 0 && CannotPay(data.Player, *offer.Product)) {
        Log(fmt::format("set up few gems chance for season pass popup, {}", fewGemsChance));
        if (settings.Present()) chance = fewGemsChance;
    }
    const int forceChance = local.SeasonPassNoEnergyForceChance.Get();
    if (forceChance > 0 && reachedTiers > 0) {
        Log(fmt::format("set up force chance for season pass popup, {}", forceChance));
        chance = forceChance;
    }

    const bool isDrawn = Draw(chance, std::move(chances), fewGemsChance, forceChance);
    Log(isDrawn ? fmt::format("show season pass popup with chance {}", chance)
                : fmt::format("dont show season pass popup, chance {}", chance));
    return isDrawn;
}

void NoteSeasonPassPopupShown(const Bridge::Root& data, LocalDataManager& local, std::int64_t now) {
    const Bridge::StaticGameSettings& settings = data.StaticGameSettings;
    const int units = settings.Present() ? settings.SeasonPassNoEnergyCooldownHours.Value : 1;
    local.SeasonPassNoEnergyPopupCooldownTs.Set(now + SecondsPerCooldownUnit * units);
    local.SeasonPassNoEnergyForceChance.Set(0);
}

}  // namespace Velmora
