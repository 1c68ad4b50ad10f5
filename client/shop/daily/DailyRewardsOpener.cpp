#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shop/daily/DailyRewardsPanel.h"
#include "client/shop/daily/DailyWeek.h"
#include "engine/content/Registered.h"
#include "framework/ui/ITutorialState.h"
#include "game/model/Root.h"

#include <utility>

namespace Velmora {

// The daily reward's place in the home screen's queue. The popup cannot be left without a claim, and the queue begins
// anew when it closes: so it stays away while a claim cannot succeed, and is tried again on the next home screen.
class DailyRewardsOpener : public HomePopupOpener {
public:
    void OpenPopup(Callback<bool> onOpen, Callback<> onClose) override {
        const auto data = GameServices::Data();
        if (IsAnyTutorialActive() || !data || !HasDailyRewardToClaim(data->Player)) return onOpen(false);
        const std::int64_t day = data->Player.DailyReloadTimestamp.Value;
        if (day == _refusedDay || !HasWeek(*data)) return onOpen(false);

        PanelsManager::Show(PanelType::DailyRewards,
                            DailyRewardsPanel::Config{{std::move(onClose)}, Late([this, day] { _refusedDay = day; })});
        onOpen(true);
    }

private:
    void OnEnable() override { _refusedDay.reset(); }

    bool HasWeek(const Bridge::Root& data) {
        const std::pair<int, int> asked{data.DailyLoginRewards.UpdateNumber(),
                                        data.Player.LastClaimedDailyRewardDay.Value};
        if (asked == _faulty) return false;
        if (WeekOf(data.DailyLoginRewards, data.Player)) return true;
        _faulty = asked;
        return false;
    }

    std::optional<std::int64_t> _refusedDay;     // by the time of its reset
    std::optional<std::pair<int, int>> _faulty;  // the list and the last claimed day that the log has been told of
};

static const Registered<DailyRewardsOpener> registered;

}  // namespace Velmora
