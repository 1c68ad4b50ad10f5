#include "client/season/tournament/TournamentResultPanel.h"
#include "engine/content/Registered.h"
#include "game/runtime/rules/TournamentRules.h"

namespace Velmora {

// The guild has won its stage, and goes on to the next.
class TournamentPromotionPanel final : public TournamentResultPanel {
public:
    PanelType Type() const override { return PanelType::TournamentPromotion; }

private:
    void ShowResult(const Bridge::Gift& gift) override {
        ShowStage(*_previousStage, StageOrFirst(gift.Stage));
        ShowStage(*_nextStage, StageOrFirst(gift.Stage) + 1);
    }

    Ref<TextSetter> _previousStage = Field("_previousStage"), _nextStage = Field("_nextStage");
};

static const Registered<TournamentPromotionPanel> registered;

}  // namespace Velmora
