#include "client/battle/messages/SkirmishEnergy.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/ui/ITutorialState.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/Root.h"

namespace Velmora {

namespace {

// Lights the home button while the guild master has energy to give.
class HomeBadge : public Component {
    void OnEnable() override {
        Listen<Bridge::BattleLog>(&HomeBadge::Refresh);
        Listen<Bridge::Player>(&HomeBadge::Refresh);
        Refresh();
    }

    void Refresh() {
        for (Latest& opening : _openings) opening.Stop();
        bool isLit = false;
        if (const auto data = GameServices::Data(); data && !IsAnyTutorialActive())
            for (std::size_t kind = 0; kind < _openings.size() && !isLit; ++kind) {
                const Skirmish skirmish =
                    SkirmishEnergies[kind].FindUnclaimed(*data, GameServices::GetCurrentTimestamp());
                isLit = skirmish.IsActive;
                if (!isLit && skirmish.ActiveBattle)
                    RunUntilDisabled(_openings[kind], LightWhenOpen(skirmish.ActiveBattle));
            }
        _switch->SetState(isLit);
    }

    Routine LightWhenOpen(std::shared_ptr<const Bridge::Battle> battle) {
        co_await Frames(1);  // after Refresh has set the switch
        co_await UntilSkirmishStarts(*battle);
        _switch->SetState(true);
    }

    Ref<MultiSwitch> _switch = Field("_switch");
    std::array<Latest, std::tuple_size_v<decltype(SkirmishEnergies)>> _openings;
};

const Registered<HomeBadge> registered;

}  // namespace

}  // namespace Velmora
