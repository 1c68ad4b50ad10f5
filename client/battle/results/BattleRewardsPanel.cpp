#include "client/battle/results/BattleRewardsPanel.h"

#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<BattleRewardsPanel> registered;

void BattleRewardsPanel::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    const Config& own = config.As<Config>();
    _onClose = own.OnClose;
    _guilds->Setup({own.GuildId1, own.GuildId2, own.Score1, own.Score2});

    auto given = own.Rewards;
    std::erase_if(given, [](const auto& reward) { return !reward || !reward->HasAnyRewards(); });
    for (std::size_t row = 0; row < _rewardsSlots.size(); ++row) {
        _rewardsSlots[row]->Object().SetActive(row < given.size());
        if (row < given.size()) _rewardsSlots[row]->Setup(*given[row]);
    }
}

void BattleRewardsPanel::Close() {
    _onClose();
    GamePanel::Close();
}

}  // namespace Velmora
