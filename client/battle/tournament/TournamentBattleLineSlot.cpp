/*
 * Opens the tournament battle panel on the line that this slot stands for, handing on the slot's
 * battle id, line index and preview flag.
 */
#include "client/battle/line/BattlePanel.h"
#include "client/battle/preview/BattleLineSlot.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"

namespace Velmora {

class TournamentBattleLineSlot final : public BattleLineSlot {
public:
    void EnterBattle() override {
        PanelsManager::Show(PanelType::TournamentBattle,
                            BattlePanel::Config{.BattleId = BattleId, .Line = LineIndex, .IsPreview = IsPreview});
    }
};

static const Registered<TournamentBattleLineSlot> registered;

}  // namespace Velmora
