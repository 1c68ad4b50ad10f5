#pragma once
#include "client/shell/panels/HomePopup.h"
#include "client/shell/stats/FlyIn.h"
#include "game/runtime/actions/Verdict.h"

namespace Tessane {
class GenericTimerBehaviour;
}

namespace Velmora {

class DailyRewardDisplay;

// A week of login rewards. The player leaves it by claiming today's, or by a second refusal.
class DailyRewardsPanel : public HomePopup {
public:
    struct Config : HomePopup::Config {
        Callback<> OnRefused{};  // before it closes
    };
    PanelType Type() const override { return PanelType::DailyRewards; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void RequestRefreshedData() override;

    void SetupInternal();
    void TryClaimDay(int day);  // the index of a card
    void Claim();

protected:
    void OnEnable() override;
    void OnDisable() override { _gains.Release(); }

private:
    Routine Open();
    void CountDown();
    void SetupRewards();
    void OnClaimed(Verdict verdict);
    Routine ShowClaimAndClose();

    std::vector<Ref<DailyRewardDisplay>> _rewards = Field("_rewards");
    Ref<GenericTimerBehaviour> _timer = Field("_timer");
    Ref<Engine::Animator> _animator = Field("_animator", SameObject);

    Callback<> _onRefused;
    bool _takesClaim = false;  // from the filling of the cards until a claim is sent, and again after a refusal
    bool _wasRefused = false;
    int _currentDay = 0;
    FlyIn _gains;
};

}  // namespace Velmora
