/*
 * Fills the counter of a battle preview's header with the tag of the tournament stage, and sets
 * the tournament's name from the same battle.
 */
#include "client/battle/preview/BattlePreviewHeader.h"
#include "client/battle/tournament/TournamentName.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/rules/TournamentRules.h"

namespace Velmora {

// Names the stage, where a guild battle's header has the season's day.
class TournamentBattlePreviewHeader final : public BattlePreviewHeader {
public:
    void SetupBattleCounter() override {
        // _battle may be null here. Id 0 then goes into the lookup, and into the name below.
        BattleCounter().Setup(BannerTagOfBattle(GameServices::Data()->TournamentBattles, _battle ? _battle->Id : 0));
        BattleCounter().SetText();
        _name->Setup(_battle ? _battle->Id : 0);
    }

private:
    Ref<TournamentName> _name = Field("_name");
};

static const Registered<TournamentBattlePreviewHeader> registered;

}  // namespace Velmora
