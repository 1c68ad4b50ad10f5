#include "client/battle/roll/RollMultiplier.h"

#include "client/battle/roll/RollRules.h"
#include "client/shell/GameServices.h"
#include "client/shell/stats/StatEvents.h"
#include "engine/content/Registered.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/runtime/LocalDataManager.h"

#include <algorithm>

namespace Velmora {

namespace {

constexpr double TooltipSeconds = 3;

const Registered<RollMultiplier> registered{{"Next", &RollMultiplier::Next}};

}  // namespace

int NextMultiplierIndex(int index, std::optional<int> maxForcedIndex, std::int64_t energy, int requiredEnergy,
                        int stepsCount) {
    const bool isWithinReach = maxForcedIndex > index || energy >= requiredEnergy;
    return isWithinReach && index + 1 < stepsCount ? index + 1 : 0;
}

void RollMultiplier::OnEnable() {
    Listen<EnergyUpdateExecute>(&RollMultiplier::SetupTooltip);
    const auto local = GameServices::LocalData();
    _index = std::clamp(local ? local->RollMultiplier.Get() : 0, 0, static_cast<int>(_values.size()));
    _number->SetText(GetMultiplier());
    SetupTooltip();
}

int RollMultiplier::ValueAt(int index) const { return index < std::ssize(_values) ? std::max(_values[index], 1) : 1; }

int RollMultiplier::GetRequiredEnergy(int index) const {
    return index >= 0 && index < std::ssize(_energy) ? std::max(_energy[index], 0) : 1;
}

int RollMultiplier::GetMaxMultiplierIndex() const {
    for (int index = static_cast<int>(_energy.size()) - 1; index > 0; --index)
        if (PlayerEnergy() >= _energy[index]) return index;
    return 0;
}

void RollMultiplier::SaveMultiplier(bool isAuto) {
    _maxForcedIndex = isAuto ? std::optional(std::max(GetMaxMultiplierIndex(), _index)) : std::nullopt;
}

void RollMultiplier::Next() {
    _index = NextMultiplierIndex(_index, _maxForcedIndex, PlayerEnergy(), GetRequiredEnergy(_index + 1),
                                 static_cast<int>(_values.size()));
    if (const auto local = GameServices::LocalData()) local->RollMultiplier.Set(_index);
    _number->SetText(GetMultiplier());
}

void RollMultiplier::SetupTooltip() {
    _maxIndex = GetMaxMultiplierIndex();
    ChangeTooltipState(_showedIndex < _maxIndex && _index < _maxIndex);
    _showedIndex = _maxIndex;
}

void RollMultiplier::ChangeTooltipState(bool isShown) {
    _tooltipSwitch->SetState(isShown);
    if (!isShown) return _hiding.Stop();
    _tooltip->SetText("\nx" + std::to_string(GetMaxMultiplier()));
    RunUntilDisabled(_hiding, After(TooltipSeconds, [this] { _tooltipSwitch->SetState(false); }));
}

}  // namespace Velmora
