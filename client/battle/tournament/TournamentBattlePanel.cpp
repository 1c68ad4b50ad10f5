/*
 * A battle panel for tournaments, which adds the tournament's name to what the base sets up.
 */
#include "client/battle/line/BattlePanel.h"
#include "client/battle/tournament/TournamentName.h"
#include "engine/content/Registered.h"

namespace Velmora {

class TournamentBattlePanel final : public BattlePanel {
public:
    PanelType Type() const override { return PanelType::TournamentBattle; }
    void Setup(const PanelConfig& config, int tabIndex) override {
        BattlePanel::Setup(config, tabIndex);
        // BattleId is inherited, so it is read only after the base has taken in the config.
        _name->Setup(BattleId);
    }

private:
    Ref<TournamentName> _name = Field("_name");
};

static const Registered<TournamentBattlePanel> registered;

}  // namespace Velmora
