/*
 * Shows the week of login rewards and carries out the claim of today's. Setup resets the state and
 * starts Open, which fills the cards a frame later. Claim sends the request, and OnClaimed either
 * plays the clips and closes or lets the player try again. The flag _takesClaim joins these steps,
 * so that no second claim goes out while one is on its way.
 */
#include "client/shop/daily/DailyRewardsPanel.h"

#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shop/daily/DailyRewardDisplay.h"
#include "engine/content/Registered.h"
#include "framework/ui/texts/GenericTimerBehaviour.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

#include <fmt/format.h>
#include <utility>

namespace Velmora {

static const Registered<DailyRewardsPanel> registered{{"Claim", &DailyRewardsPanel::Claim},
                                                      {"TryClaimDay", &DailyRewardsPanel::TryClaimDay},
                                                      {"SetupInternal", &DailyRewardsPanel::SetupInternal}};

namespace {

constexpr double CardSeconds = 0.7, FadeSeconds = 0.2;  // the clips of the claimed card and of the window

}  // namespace

void DailyRewardsPanel::Setup(const PanelConfig& config, int tabIndex) {
    const Config& own = config.As<Config>();
    HomePopup::Setup(HomePopup::Config(own), tabIndex);
    _onRefused = own.OnRefused;
    // Stays false until SetupInternal has run, so a tap or a refresh before that does nothing.
    _takesClaim = _wasRefused = false;
    CountDown();
    _animator->ResetTrigger("Open");
    // Both are set to true on the way out after a claim, and this is the one place that clears
    // them. Without it the next showing would begin in the closing state.
    _animator->SetBool("Collect", false);
    _animator->SetBool("Close", false);
    RunUntilDisabled(Open());
}

void DailyRewardsPanel::OnEnable() { Listen<Bridge::Player>(&DailyRewardsPanel::CountDown); }

// To the next reset. At midnight the server tells the one after it, while the popup may be open.
void DailyRewardsPanel::CountDown() {
    // Without a reset time the timer is left as it is.
    if (const auto& reset = GameServices::Data()->Player.DailyReloadTimestamp; reset.Present())
        _timer->SetTimer(GameServices::GetCurrentTimestamp, reset.Value);
}

Routine DailyRewardsPanel::Open() {
    co_await Frames(1);
    // Comes before the animator is told the day, because it is what sets _currentDay. The animator
    // counts from 1: the card at index 2 gives 3.
    SetupInternal();
    _animator->SetTrigger("Open");
    _animator->SetInteger("Day", _currentDay + 1);
}

// The player may have been away over midnight. After a claim the screen closes anyway.
void DailyRewardsPanel::RequestRefreshedData() {
    if (!_takesClaim) return;
    // If there is a reward to claim, the cards are filled anew for the week as it now stands; if
    // not, there is nothing left to do here.
    HasDailyRewardToClaim(GameServices::Data()->Player) ? SetupInternal() : Close();
}

void DailyRewardsPanel::SetupInternal() {
    _takesClaim = true;
    SetupRewards();
}

void DailyRewardsPanel::SetupRewards() {
    const Bridge::Root& data = *GameServices::Data();
    const auto week = WeekOf(data.DailyLoginRewards, data.Player);
    // The player leaves by a claim, so without a week to claim from the popup has to close itself.
    if (!week) return Close();
    // Too few cards is no reason to stop: the days that fit are shown. Cards beyond the week are
    // hidden, so nine cards for seven days leave the last two inactive.
    if (_rewards.size() < week->Slots.size())
        Services::Log().Error(fmt::format("Wrong daily rewards popup settings, requested: {}, will display: {}",
                                          week->Slots.size(), _rewards.size()));
    for (std::size_t card = 0; card < _rewards.size(); ++card) {
        const bool hasDay = card < week->Slots.size();
        _rewards[card]->Object().SetActive(hasDay);
        if (hasDay) _rewards[card]->Setup(week->Slots[card]);
    }
    _currentDay = week->NextDay.value_or(_currentDay);
}

void DailyRewardsPanel::TryClaimDay(int day) {
    // Taps on other cards are ignored: while _currentDay is 2, only the card at index 2 claims.
    if (day == _currentDay) Claim();
}

void DailyRewardsPanel::Claim() {
    // Reads the flag and turns it off in one step, before the request goes out, so a second tap
    // returns here.
    if (!std::exchange(_takesClaim, false)) return;
    if (HasDailyRewardToClaim(GameServices::Data()->Player))
        return GameServices::Game()->PlayerActions.ClaimDailyRewards(LateUntilDisabled(&DailyRewardsPanel::OnClaimed));
    Services::Log().Warning("Trying to claim already claimed daily rewards");
    Close();
}

void DailyRewardsPanel::OnClaimed(Verdict verdict) {
    if (!verdict) {
        _takesClaim = true;
        // A lost answer doesn't count as a refusal, since the exchange is not reached then. The
        // first real refusal sets _wasRefused and leaves the popup open; the second goes on, tells
        // the opener and closes.
        if (verdict.IsLost() || !std::exchange(_wasRefused, true)) return;
        _onRefused();
        return Close();
    }
    // Kept back until ShowClaimAndClose lets them go. If the panel is disabled before that,
    // OnDisable releases them.
    _gains.Hold();
    _animator->SetBool("Collect", true);
    for (const auto& card : _rewards) card->OnClaim();
    RunUntilDisabled(ShowClaimAndClose());
}

Routine DailyRewardsPanel::ShowClaimAndClose() {
    co_await Seconds(CardSeconds);
    _animator->SetBool("Close", true);
    co_await Seconds(FadeSeconds);
    // Comes after 0.7 + 0.2 = 0.9 seconds of clips. A level-up panel may be showing by then, and
    // the gains wait until it is gone.
    co_await Until([] { return !PanelsManager::GetShowedPanel(PanelType::LevelUp); });
    // Goes before Close, so that the gains start from this panel's place and not through the plain
    // release in OnDisable.
    _gains.ReleaseFrom(Object().WorldPosition());
    Close();
}

}  // namespace Velmora
