#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/core/DevTools.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/Root.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/LocalDataManager.h"

namespace Velmora {
namespace {

enum class DicesStyle { Undefined, Slots, Cards };

constexpr int NotForced = -1;

DicesStyle StyleOf(int setting) {
    return setting == 0 ? DicesStyle::Slots : setting == 1 ? DicesStyle::Cards : DicesStyle::Undefined;
}

DicesStyle ChosenStyle() {
    if (DevTools::Enabled) {
        const auto local = GameServices::LocalData();
        if (!local) return DicesStyle::Undefined;
        if (const int forced = local->ForcedDicesStyle.Get(); forced != NotForced) return StyleOf(forced);
    }
    const auto data = GameServices::Data();
    if (!data || !data->StaticGameSettings.Present()) return DicesStyle::Undefined;
    return StyleOf(data->StaticGameSettings.DicesStyle.Value);
}

// Chooses between reels and cards: as the server says, unless a developer has forced one.
class DicesStyleController : public Component {
    void OnEnable() override {
        Listen<Bridge::StaticGameSettings>(&DicesStyleController::SetupDicesStyle);
        Listen<DicesStyleEnforcedEvent>(&DicesStyleController::SetupDicesStyle);
        SetupDicesStyle();
    }
    void SetupDicesStyle() { _dicesStyleSwitch->SetState(ChosenStyle()); }

    Ref<MultiSwitch> _dicesStyleSwitch = Field("_dicesStyleSwitch");
};

const Registered<DicesStyleController> registered;

}  // namespace
}  // namespace Velmora
