/*
 * Fills the season ranking from the client's data, when the tab is enabled and again on each
 * PlayersSeasonRanking update. A refresh rebuilds the rows, notes which one is the player's own
 * and scrolls there a frame later. It then sets the two switches for a player who is blocked or
 * has no ranking points. The tooltip of the first row hangs on _showsFirstRewards, which a refresh
 * only reads and the callback given to the rows clears.
 */
#include "client/season/pass/PlayerSeasonRankingSlot.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/ui/lists/ScrolledSlots.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/Root.h"
#include "game/runtime/LocalDataManager.h"

namespace Velmora {
namespace {

// Whether the player's points no longer count for the ranking.
bool IsBlocked(const Bridge::PlayerSeasonPassData& pass) {
    // Presence counts as well as value: 120 points against 100 for the rank block the player, and
    // so does a value that only one side has.
    return pass.Points.Present() != pass.PointsRank.Present() || pass.Points.Value != pass.PointsRank.Value;
}

// The season's best players, with the own row in the middle. Its first opening in a season shows what place 1 wins.
class SeasonPlayersRankingTab : public Component {
protected:
    void OnEnable() override {
        auto& hasSeenRewards = GameServices::LocalData()->SeenSeasonPlayerRankingRewards;
        // Must be read before the Set(true) below, and before Refresh, which hands it to the first
        // row.
        _showsFirstRewards = !hasSeenRewards.Get();
        Listen<Bridge::PlayersSeasonRanking>(&SeasonPlayersRankingTab::Refresh);
        Refresh();
        hasSeenRewards.Set(true);
    }

private:
    void Refresh() {
        const Bridge::Root& data = *GameServices::Data();
        const Bridge::PlayersSeasonRanking& ranking = data.PlayersSeasonRanking;
        const std::int64_t myId = data.Player.Id.Value;
        const Callback<int> onShowed = Late([this](int place) { DisableRewardsTooltip(place); });
        // Stays -1 if the player's id is 0 or not in the ranking.
        int ownIndex = -1;
        _playersRanking->RebuildSlots(static_cast<int>(ranking.Size()), [&](PlayerSeasonRankingSlot& row, int index) {
            const bool isMine = myId != 0 && ranking[index] == myId;
            if (isMine) ownIndex = index;
            row.Setup(index + 1, ranking[index], isMine, index == 0 && _showsFirstRewards, onShowed);
        });
        RunUntilDisabled(_centering, AfterFrames(1, [this, ownIndex] { _playersRanking->ScrollTo(ownIndex); }));

        const bool isBlocked = IsBlocked(data.Player.SeasonPassData);
        _rankingBlocked->SetState(isBlocked);
        // A blocked player never gets this hint as well, even at position 0.
        _noRankingPointsSwitch->SetState(!isBlocked && data.SeasonRankingPosition.Get(myId) == 0);
    }

    void DisableRewardsTooltip(int slotNo) {
        // Cleared first, so that a later refresh doesn't bring the tooltip back.
        _showsFirstRewards = false;
        _playersRanking->ExecuteOnEach([&](PlayerSeasonRankingSlot& row) { row.DisableRewardsTooltip(slotNo); });
    }

    Ref<ScrolledSlots> _playersRanking = Field("_playersRanking");
    Ref<MultiSwitch> _rankingBlocked = Field("_rankingBlocked");
    Ref<MultiSwitch> _noRankingPointsSwitch = Field("_noRankingPointsSwitch");

    bool _showsFirstRewards = false;  // outlasts the arrival of the ranking, which is asked for as the screen opens
    Latest _centering;
};

const Registered<SeasonPlayersRankingTab> registered;

}  // namespace
}  // namespace Velmora
