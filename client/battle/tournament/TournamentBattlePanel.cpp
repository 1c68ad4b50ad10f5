#include "client/battle/line/BattlePanel.h"
#include "engine/content/Registered.h"

namespace Velmora {

class TournamentBattlePanel final : public BattlePanel {
public:
    PanelType Type() const override { return PanelType::TournamentBattle; }
};

static const Registered<TournamentBattlePanel> registered;

}  // namespace Velmora
