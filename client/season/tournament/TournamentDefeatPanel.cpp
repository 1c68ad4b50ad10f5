/*
 * Adds the title of the lost stage to the shared tournament result screen; guild, rewards and
 * claim come from the base class, which calls ShowResult on each refresh.
 */
#include "client/season/tournament/TournamentResultPanel.h"
#include "engine/content/Registered.h"
#include "game/runtime/rules/TournamentRules.h"

namespace Velmora {

class TournamentDefeatPanel final : public TournamentResultPanel {
public:
    PanelType Type() const override { return PanelType::TournamentDefeat; }

private:
    void ShowResult(const Bridge::Gift& gift) override { ShowStage(*_stage, StageOrFirst(gift.Stage)); }

    Ref<TextSetter> _stage = Field("_stage");
};

static const Registered<TournamentDefeatPanel> registered;

}  // namespace Velmora
