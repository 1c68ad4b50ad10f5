#include "client/battle/preview/BattlePreviewHeader.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/rules/TournamentRules.h"

namespace Velmora {

// Names the stage, where a guild battle's header has the season's day.
class TournamentBattlePreviewHeader final : public BattlePreviewHeader {
public:
    void SetupBattleCounter() override {
        BattleCounter().Setup(BannerTagOfBattle(GameServices::Data()->TournamentBattles, _battle ? _battle->Id : 0));
        BattleCounter().SetText();
    }
};

static const Registered<TournamentBattlePreviewHeader> registered;

}  // namespace Velmora
